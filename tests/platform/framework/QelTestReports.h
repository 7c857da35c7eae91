/*
 * Gathers report texts for a test: the constructor installs a handler that appends under a mutex,
 * and the destructor unsets it. The handler holds the object's address, hence no copies. The
 * getters don't lock, so read them when no other thread reports.
 */
#pragma once

#include <mutex>
#include <string>
#include <vector>

#include "platform/framework/QelReport.h"

// Collects the reports that are made while it lives. One at a time.
class QelTestReports {
 public:
  QelTestReports() {
    QelSetReportHandler(
        [](const QelReport& report, void* context) {
          auto& reports = *static_cast<QelTestReports*>(context);
          const std::lock_guard guard(reports._mutex);
          reports._texts.emplace_back(report.text);
        },
        this);
  }
  ~QelTestReports() { QelSetReportHandler(nullptr, nullptr); }
  QelTestReports(const QelTestReports&) = delete;
  QelTestReports& operator=(const QelTestReports&) = delete;

  const std::vector<std::string>& GetTexts() const { return _texts; }
  int GetCount() const { return static_cast<int>(_texts.size()); }

 private:
  std::mutex _mutex;
  std::vector<std::string> _texts;
};
