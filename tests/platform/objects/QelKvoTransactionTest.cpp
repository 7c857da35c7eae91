/*
 * Checks objects that act from construction to destruction: transactions, which register for their
 * thread so that code further down can search for them by kind, and the delay and paste
 * transactions, which take objects on. Ending them has to work in any order, and also after one of
 * those objects has gone.
 */
#include "platform/objects/QelKvoTransaction.h"

#include <gtest/gtest.h>

#include <optional>
#include <thread>

#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/objects/QelKvoDelayingEquationsLifeCycle.h"
#include "platform/objects/QelKvoMultiCopyPasteTransaction.h"
#include "platform/objects/QelKvoTopo.h"
#include "platform/objects/QelTestGeometry.h"

TEST(QelKvoTransactionTest, NestsOnEachThread) {
  EXPECT_FALSE(QelKvoTransaction::UsedTransactions());
  // Optionals let the test end each one when it likes. A search gives the newest of its kind, and
  // the kinds together are 0x40 | 0x100 = 0x140.
  std::optional<QelKvoTransaction> outer(std::in_place, 0x40), inner(std::in_place, 0x100),
      last(std::in_place, 0x40);
  EXPECT_EQ(QelKvoTransaction::TrueSearch(0x40), &*last);
  EXPECT_EQ(QelKvoTransaction::TrueSearch(0x100), &*inner);
  EXPECT_EQ(QelKvoTransaction::TrueSearch(0x400000), nullptr);
  EXPECT_EQ(QelKvoTransaction::AllKindOfTransactions(), 0x140u);
  std::thread([] { EXPECT_FALSE(QelKvoTransaction::UsedTransactions()); }).join();
  inner.reset();  // out of turn
  last.reset();
  EXPECT_EQ(QelKvoTransaction::TrueSearch(0x40), &*outer);
  outer.reset();
  EXPECT_FALSE(QelKvoTransaction::UsedTransactions());
}

TEST(QelKvoTransactionTest, LocksEachObjectOnce) {
  const auto surface = std::make_unique<TestSurface>();
  auto removed = std::make_unique<TestSurface>();
  {
    QelKvoDelayingEquationsLifeCycle delay;
    for (int i = 0; i < 2; ++i) delay.AddDelayingSurface(surface->Get());
    delay.AddDelayingSurface(removed->Get());
    delay.AddDelayingSurface(nullptr);
    EXPECT_EQ(surface->GetLockCount(), 1);
    // The surface goes while delay still lists it, so the end of the block must not try to unlock
    // it.
    removed.reset();
  }
  EXPECT_EQ(surface->GetLockCount(), 0);

  QelKvoMultiCopyPasteTransaction paste;
  paste.Protect(surface->Get());
  // The protection is asked of the transaction that was found. Without one nothing is protected.
  const QelKvoTransaction* const found = QelKvoTransaction::TrueSearch(QelKvoMultiCopyPaste);
  EXPECT_TRUE(QelKvoMultiCopyPasteTransaction::IsMultiCopyPasteProtected(found, surface->Get()));
  EXPECT_FALSE(QelKvoMultiCopyPasteTransaction::IsMultiCopyPasteProtected(nullptr, surface->Get()));
}

TEST(QelKvoServicesTest, WithoutTopology) {
  EXPECT_FALSE(QelKvoTopo::FindKvoImplement());
  EXPECT_FALSE(QelKvoTopo::CompactSubd(nullptr));
  EXPECT_EQ(ErrorCodeOf([] { QelKvoTopo::CreateBody(nullptr); }), 0x20008u);
}
