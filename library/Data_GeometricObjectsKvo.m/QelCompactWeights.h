#pragma once

#include <vector>

class QelKvoStreamImpl;

// The weights of a net of poles, row by row, in the short form of records: surfaces of revolution and rounded
// ones repeat their rows, and have rows that are the same from either end.
void QelExchangeCompactWeights(QelKvoStreamImpl& record, int rows, std::vector<double>& weights);

// Writes the weights in this form, reads them back and tells on the output whether they are the same.
void QelCheckCompactWeights(int rows, const std::vector<double>& weights);
