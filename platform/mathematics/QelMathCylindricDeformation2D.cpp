/*
 * Applies the same circle map within a plane, with v in the role of z. One class covers both
 * directions: a flag fixed at construction picks folding or unfolding in each evaluation and
 * decides the reported kind.
 */
#include "platform/mathematics/QelMathCylindricDeformation2D.h"

#include "platform/mathematics/QelMathCylinderMap.h"

int QelMathCylindricDeformation2D::GetKind() const {
  return _isFolded ? QelMathCylindricFolded : QelMathCylindricUnfolded;
}
const char* QelMathCylindricDeformation2D::IsA() const { return "QelMathCylindricDeformation2D"; }
QelMathCylindricDeformation2D* QelMathCylindricDeformation2D::Duplicate() const {
  return new QelMathCylindricDeformation2D(*this);
}

int QelMathCylindricDeformation2D::GetNumberOfCoefficients() const { return 2; }
// Needs room for two doubles. The direction isn't among them, so a copy built from coefficients
// needs GetKind too.
void QelMathCylindricDeformation2D::GetCoefficients(double* coefficients) const {
  coefficients[0] = _radius;
  coefficients[1] = _arctanLimit;
}

QelMathPlaneMapValue QelMathCylindricDeformation2D::Deform(const QelMathPoint2D& p, int order) const {
  return _isFolded ? QelMathCylinderMap::Fold(_radius, p.GetX(), p.GetY(), order)
                   : QelMathCylinderMap::Unfold(_radius, p.GetX(), p.GetY(), _arctanLimit, order);
}

// in and out must be separate arrays: unfolding reads in[0] again after writing out[0].
void QelMathCylindricDeformation2D::Deform(const QelMathInterval in[2], QelMathInterval out[2]) const {
  if (_isFolded)
    QelMathCylinderMap::Fold(_radius, in[0], in[1], out);
  else
    QelMathCylinderMap::Unfold(_radius, in[0], in[1], _arctanLimit, out);
}

void QelMathCylindricDeformation2D::DeformSlopes(const QelMathInterval in[2],
                                                 QelMathInterval out[2][2]) const {
  _isFolded ? QelMathCylinderMap::FoldSlopes(_radius, in[0], in[1], out)
            : QelMathCylinderMap::UnfoldSlopes(_radius, in[0], in[1], out);
}
