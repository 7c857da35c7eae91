#include <gtest/gtest.h>

#include <exception>
#include <new>
#include <string>
#include <utility>
#include <vector>

#include "library/QelLook.h"
#include "library/QelMakings.h"
#include "library/QelTestRecord.h"
#include "platform/functions/QelTestAllocations.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelContactCurve.h"
#include "platform/interfaces/QelGeometry.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/interfaces/QelLine.h"
#include "platform/interfaces/QelMergedCurve.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelKvoContainer.h"
#include "platform/objects/QelTransfoManager.h"

// Memory can run out at any allocation. After that a model is as it was before, or as it was asked to become,
// and can be saved and loaded. Every object joins with its row in QelMakings.cpp.

namespace {

// What a model holds: of each object its tag, its record and the tags of what it needs.
using State = std::vector<std::pair<unsigned, std::vector<unsigned char>>>;

State StateOf(QelGeoFactory& model) {
  State state;
  const unsigned count = QelKvoContainer::GetContainer(&model, QelKvoOrdinary)->GetObjectCount();
  for (unsigned tag = 1; state.size() < count; ++tag) {
    const QelIKvoObject* const object = model.FindObjectFromTag(tag);
    if (!object) continue;
    QelTestRecord record(*object);
    for (const QelIKvoObject* const link : record.links)
      record.bytes.push_back(static_cast<unsigned char>(link ? link->GetTag() : 0));
    state.emplace_back(tag, std::move(record.bytes));
  }
  return state;
}

class OutOfMemory : public testing::TestWithParam<QelMaking> {
 protected:
  struct Models {
    QelFactoryOwner model{QelCreateKvoContainer(0, 1.0)}, other{QelCreateKvoContainer(0, 1.0)};
    QelIKvoObject* object;

    explicit Models(const QelMaking& making) {
      QelRow row = making.row;
      object = making.make(*model, row);
    }
  };

  bool IsGeometry() const { return QelCast<QelGeometry>(Models(GetParam()).object); }
  // What is kept of an object has to follow its changes.
  static void GetBox(const QelIKvoObject& object) {
    if (const auto* const geometry = QelCast<const QelGeometry>(&object)) geometry->GetBoundingBox();
  }
  static QelMathTransformation Turn() { return {0.7, QelMathLine({3, 2, 4}, QelMathVector(2, 3, -5))}; }

  // Runs an operation, with the object of a model and a second model that is empty, as often as it allocates.
  // After each failure both models are as before or as asked; what the operation made for its own use may
  // stay.
  template <class Operation>
  void Try(const Operation& run) {
    Models asked(GetParam());
    GetBox(*asked.object);
    const State before = StateOf(*asked.model);
    run(*asked.object, *asked.other);
    const State after = StateOf(*asked.model), copied = StateOf(*asked.other);
    for (int n = 0;; ++n) {
      Models models(GetParam());
      GetBox(*models.object);
      bool isDone = false;
      try {
        const QelFailingAllocations failing(n);
        run(*models.object, *models.other);
        isDone = true;
      } catch (const std::exception&) {
        if (!QelFailingAllocations::HasFailed()) throw;
      }
      SCOPED_TRACE(testing::Message() << "allocation " << n << (isDone ? ", yet done" : ""));
      State now = StateOf(*models.model);
      if (!isDone) now.resize(before.size());
      EXPECT_TRUE(now == (isDone ? after : before));
      EXPECT_TRUE(StateOf(*models.other) == (isDone ? copied : State()));
      for (const QelFactoryOwner* const model : {&models.model, &models.other}) {
        QelGeometry* const contact = (*model)->Next(nullptr, QelContactCurve::TypeCode);
        if (contact) (*model)->Remove(contact, 0);  // no file can hold it
        EXPECT_TRUE(QelFactoryOwner(QelDuplicateKvoContainer(model->get())));
      }
      if (!QelFailingAllocations::HasFailed() || HasFailure()) break;
    }
  }
};

TEST_P(OutOfMemory, IsMadeOrNot) {
  Try([&](QelIKvoObject& object, QelGeoFactory&) {
    QelRow row = GetParam().row;
    if (!GetParam().make(*object.GetContainer(), row)) throw std::bad_alloc();
  });
}

TEST_P(OutOfMemory, IsCopiedOrNot) {
  Try([](QelIKvoObject& object, QelGeoFactory& other) {
    QelCloneManager manager(&other, QelDeepDuplicate);
    manager.Add(&object, nullptr);
    manager.Run();
  });
}

TEST_P(OutOfMemory, IsCopiedAndMovedOrNot) {
  if (!IsGeometry()) return;
  Try([](QelIKvoObject& object, QelGeoFactory& other) {
    QelTransfoManager manager(Turn(), &other, QelMovedCopies);
    manager.Add(&object, nullptr);
    manager.Run();
  });
}

TEST_P(OutOfMemory, IsMovedOrNot) {
  if (!IsGeometry()) return;
  Try([](QelIKvoObject& object, QelGeoFactory&) {
    static_cast<QelGeometry&>(object).ApplyTransformation(Turn());
  });
}

TEST_P(OutOfMemory, IsChangedOrNot) {
  for (const QelChange& change : GetParam().changes) {
    SCOPED_TRACE(change.name);
    Try([&](QelIKvoObject& object, QelGeoFactory&) {
      QelRow row = change.row;
      change.run(&object, row);
    });
  }
}

// The first allocations fail one by one, the many that follow here and there.
TEST_P(OutOfMemory, IsAskedRightlyOrNot) {
  const QelLook expected(*Models(GetParam()).object);
  for (int n = 0;; n += 1 + n / 8) {
    const Models models(GetParam());
    try {
      const QelFailingAllocations failing(n);
      const QelLook look(*models.object);
      EXPECT_EQ(look.DifferenceTo(expected), "") << "allocation " << n;
    } catch (const std::exception&) {
      if (!QelFailingAllocations::HasFailed()) throw;
    }
    if (!QelFailingAllocations::HasFailed() || HasFailure()) break;
  }
}

// Also what stands on objects that nobody asked for, which go with it.
TEST_P(OutOfMemory, IsSavedAndLoadedOrNot) {
  const Models models(GetParam());
  if (QelCast<QelContactCurve>(models.object)) return;  // no file can hold it
  for (unsigned tag = models.object->GetTag(); tag > 0; --tag) {
    QelIKvoObject* const other = models.model->FindObjectFromTag(tag);
    if (other && other != models.object) models.model->Remove(other, 0);
  }
  const State before = StateOf(*models.model);
  for (int n = 0;; ++n) {
    try {
      const QelFailingAllocations failing(n);
      const QelFactoryOwner copy(QelDuplicateKvoContainer(models.model.get()));
      EXPECT_TRUE(copy && StateOf(*copy) == before) << "allocation " << n;
    } catch (const std::exception&) {
      if (!QelFailingAllocations::HasFailed()) throw;
    }
    if (!QelFailingAllocations::HasFailed() || HasFailure()) break;
  }
}

// The way back of lines needs no memory either.
TEST(ShortMemory, EdgesOfLinesStayWhenItStaysShort) {
  bool isDone = false;
  for (int n = 0; !isDone; ++n) {
    const QelFactoryOwner model(QelCreateKvoContainer(0, 1.0));
    QelCurve* const lines[] = {model->CreateLine({0, 0, 0}, QelMathPoint(9, 0, 0)),
                               model->CreateLine({0, 0, 0}, QelMathPoint(9, 0, 0))};
    QelCurve* const edge = model->CreateMergedCurve(lines[0], {}, lines[1], {});
    const State before = StateOf(*model);
    try {
      const QelFailingAllocations failing(n, true);
      edge->ApplyTransformation(QelMathTransformation(QelMathVector(0, 0, 1)));
      isDone = true;
    } catch (const std::bad_alloc&) {
      EXPECT_TRUE(StateOf(*model) == before) << "allocation " << n;
    }
  }
}

// Closing a model needs no memory.
TEST_P(OutOfMemory, IsClosed) {
  Models models(GetParam());
  const QelFailingAllocations failing(0, true);
  models.model.reset();
}

INSTANTIATE_TEST_SUITE_P(Makings, OutOfMemory, testing::ValuesIn(QelGetMakings()), QelNameOfMaking);
INSTANTIATE_TEST_SUITE_P(MakingsWithoutRecord, OutOfMemory, testing::ValuesIn(QelGetMakingsWithoutRecord()),
                         QelNameOfMaking);

}  // namespace
