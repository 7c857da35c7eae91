#pragma once

#include <string>
#include <unordered_set>
#include <vector>

#include "platform/framework/QelExport.h"

class QelIKvoObject;
class QelKvoObject;
class QelKvoOutput;
struct QelGeoClnCheckParameter;

enum QelKvoFindingCategory : int {
  QelKvoNotDefined = 10,
  QelKvoInconsistent = 20,
  QelKvoDegenerate = 40,
  QelKvoGap = 80
};

// One thing that a check found.
struct QelKvoFinding {
  enum class Severity {
    Offense,   // a fault
    PotDeVin,  // a fault that old models may carry
    Bribe,     // within the accepted gap; not counted
    Warning,
    Respect  // all is well here
  };
  Severity severity = Severity::Offense;
  int category = 0;
  QelKvoObject* object = nullptr;
  std::string item, diagnostic;
  std::vector<QelIKvoObject*> objects;
  std::vector<int> integers;
  std::vector<std::string> texts;
  int rule = 0;
};

// Collects what the checks of objects find. Reporting a finding never throws: an offense counts even when
// there is no memory to list it.
class QEL_EXPORT QelTwx_CHECKUP {
 public:
  using Objects = std::vector<QelIKvoObject*>;
  using Integers = std::vector<int>;
  using Texts = std::vector<std::string>;

  explicit QelTwx_CHECKUP(bool withWarnings = false, bool withRespect = false);
  static QelTwx_CHECKUP* CreateCheckUpForCompleted(QelKvoObject* object, const char* text);
  // A number as the texts of findings hold it, at least that long.
  static std::string Number(double value, int width = 0);

  bool IsWithWarning() const { return _withWarnings; }
  bool IsWithRespect() const { return _withRespect; }

  void Offense(int category, QelKvoObject* object, const char* item, const char* diagnostic,
               const Objects& objects = {}, const Integers& integers = {}, const Texts& texts = {},
               int rule = 0);
  void PotDeVin(int category, QelKvoObject* object, const char* item, const char* diagnostic,
                const Objects& objects = {}, const Integers& integers = {}, const Texts& texts = {});
  void KeepItAsBribe(int category, QelKvoObject* object, const char* item, const char* diagnostic,
                     const Objects& objects = {}, const Integers& integers = {}, const Texts& texts = {});
  // Kept only by a collector made with warnings.
  void Warning(QelKvoObject* object, const char* item, const char* diagnostic, const Objects& objects = {},
               const Integers& integers = {}, const Texts& texts = {}, int rule = 0);
  // Kept only by a collector made with respect.
  void Respect(QelKvoObject* object, const char* item, const Objects& objects = {},
               const Integers& integers = {}, const Texts& texts = {});

  int GetNbOffenses() const { return _nbOffenses; }  // offenses and pots de vin
  const std::vector<QelKvoFinding>& GetFindings() const { return _findings; }
  void Dump(QelKvoOutput& output) const;
  // Writes the findings to the error output when there are offenses, and answers the number of these.
  int Tell() const;

  // True the first time for each object.
  bool Enter(const QelKvoObject* object) const;

  // The cleaner's selection of rules, one for each thread: begin starts a new one, the check runs and ends
  // it.
  static void KvoCleanerCheckSelectRuleBegin(int rule, const QelGeoClnCheckParameter* parameter);
  static void KvoCleanerCheckSelectRuleAdd(int rule, const QelGeoClnCheckParameter* parameter);
  // The number of findings; 0 for null.
  static int KvoCleanerSpecificCheck(QelIKvoObject* object, QelTwx_CHECKUP* report);

 private:
  void Add(QelKvoFinding::Severity severity, int category, QelKvoObject* object, const char* item,
           const char* diagnostic, const Objects& objects, const Integers& integers, const Texts& texts,
           int rule) noexcept;

  bool _withWarnings, _withRespect;
  std::string _title;
  int _nbOffenses = 0;
  std::vector<QelKvoFinding> _findings;
  mutable std::unordered_set<unsigned long long> _visited;  // serial numbers
};
