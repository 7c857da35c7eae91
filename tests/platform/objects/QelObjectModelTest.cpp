/*
 * Checks that the reference, use and object counts of linked objects agree with their links, that
 * queries can run on several threads at once, and that cost does not grow with the square of the
 * number of objects. The first check is a random walk over two factories that records its own
 * references and uses in a map. A step changes the objects and that record together, and now and
 * then the expected counts are worked out from links and record and compared with what the objects
 * report. The other two tests build factories of their own.
 */
#include <gtest/gtest.h>

#include <chrono>
#include <iterator>
#include <map>
#include <memory>
#include <random>
#include <thread>

#include "platform/objects/QelOngoingWork.h"
#include "platform/objects/QelTestObject.h"

namespace {

// Does random things to the objects of two factories and compares every count with what the links say.
class Walk {
 public:
  explicit Walk(unsigned seed) : _random(seed) {
    for (auto& factory : _factories) factory = std::make_unique<QelTestFactory>(AnyMode());
  }
  ~Walk() {
    // The factories go first, so that the interfaces turn null and Forget can release the walk's
    // references to them. An entry left in the map means that an object outlived its factory.
    for (auto& factory : _factories) factory.reset();
    Forget();
    EXPECT_TRUE(_watched.empty());
  }

  void Step() {
    const unsigned choice = _random() % 100;
    // With fewer than five objects a step always creates, so Any has something to choose from
    // below. At 300 objects a choice under 25 falls through and makes a link instead.
    if (_watched.size() < 5 || (choice < 25 && _watched.size() < 300)) return Create();
    // One in 100 times one in 20 closes a factory about every 2000 steps. A choice of 99 that does
    // not close falls through to the removal at the end.
    if (choice == 99 && _random() % 20 == 0) return Close();
    QelIKvoObject* const itf = Any();
    QelTestObjectKvo& object = *ImplOf(itf);
    Watched& watched = _watched[itf];
    if (choice < 40) {
      QelIKvoObject* const target = Any();
      if (target != itf) object.LinkTo(target, static_cast<int>(_random() % 2));
    } else if (choice < 55) {
      if (!object.links.empty()) {
        const QelOngoingWork work;  // the object may go with what it lets go of, but not in the middle
        object.Unlink(_random() % object.links.size());
      }
      Forget();  // what was removed while in use goes with its last user
    } else if (choice < 62) {
      itf->AddRef();
      ++watched.holds;
    } else if (choice < 69) {
      // One hold stays until Forget, because the map goes on asking the interface whether it is
      // null.
      if (watched.holds > 1) itf->Release(), --watched.holds;
    } else if (choice < 72) {
      object.QelAddRefFrom(this);
      ++watched.uses;
    } else if (choice < 76) {
      if (watched.uses > 0) object.QelReleaseFrom(this), --watched.uses;
    } else if (choice < 78) {
      object.IsModified();
    } else if (choice < 82) {
      if (_watched.size() < 300) choice % 2 == 0 ? Copy(itf) : Move(itf);
    } else {
      const QelReleaseReferenceScope scope(_random() % 2 == 0);
      object.GetOwningContainer()->RemovingObject(&object);
      Forget();
    }
  }

  void Check() const {
    // Two links from one object to the same target count as two uses. If that object belongs to
    // the other factory, they also count as two references on the target's interface.
    std::map<const QelIKvoObject*, unsigned> uses, foreignUses;
    unsigned counts[2] = {};
    for (const auto& [itf, watched] : _watched) {
      const QelTestObjectKvo& object = *ImplOf(itf);
      ++counts[FactoryOf(object)];
      for (const QelTestObjectKvo::Link& link : object.links) {
        ++uses[link.target];
        // IsNull comes first, so that a null target is not asked for its implementation.
        if (!link.target->IsNull() && FactoryOf(*ImplOf(link.target)) == FactoryOf(object)) continue;
        ++foreignUses[link.target];
      }
    }
    for (const auto& [itf, watched] : _watched) {
      ASSERT_EQ(itf->GetUseCount(), uses[itf] + watched.uses);
      // The 1 is the count of an interface that nobody outside has referenced; links within one
      // factory add uses but no interface references.
      ASSERT_EQ(itf->GetInterfaceCount(), 1 + watched.holds + foreignUses[itf]);
    }
    // This holds only if the walk watches each object in the containers, including those that
    // copying and moving bring about.
    for (int i : {0, 1}) ASSERT_EQ(_factories[i]->Container().GetObjectCount(), counts[i]);
  }

 private:
  struct Watched {
    unsigned holds = 1;  // the walk's own references on the interface
    unsigned uses = 0;   // the walk's own uses of the object
  };

  QelKvoMode AnyMode() { return _random() % 2 == 0 ? QelKvoOrdinary : QelKvoExplicit; }
  QelIKvoObject* Any() {
    return std::next(_watched.begin(), static_cast<std::ptrdiff_t>(_random() % _watched.size()))->first;
  }
  QelGeoFactory* AnyFactory() {
    return static_cast<QelGeoFactory*>(_factories[_random() % 2]->Container().GetInterface());
  }
  int FactoryOf(const QelTestObjectKvo& object) const {
    return object.GetOwningContainer() == _factories[0]->Container().GetHandle(QelKvoOrdinary) ? 0 : 1;
  }

  void Create() {
    std::vector<QelTestObjectKvo*> needed;
    // Takes up to three objects, and the same one may come twice. The test for an empty map keeps
    // Any from dividing by zero on the first step.
    for (unsigned i = _random() % 4; i > 0 && !_watched.empty(); --i) needed.push_back(ImplOf(Any()));
    QelTestObjectKvo* const object = _factories[_random() % 2]->Create(needed);
    object->SetMode(AnyMode());
    object->isForgetful = _random() % 2 == 0;
    // Matches the one hold with which a new Watched entry starts.
    object->GetInterface()->AddRef();
    _watched[object->GetInterface()];
  }

  void Copy(QelIKvoObject* object) {
    QelCloneManager manager(AnyFactory(), _random() % 2 == 0 ? QelDuplicate : QelDeepDuplicate);
    manager.Add(object, nullptr);
    manager.Run();
    EXPECT_FALSE(manager.ReadImage(object)->IsNull());
    WatchNewObjects();
  }

  void Move(QelIKvoObject* object) {
    const QelMathTransformation translation(QelMathVector(1, 0, 0));
    QelTransfoManager manager(translation, AnyFactory(),
                              _random() % 2 == 0 ? QelMovedInPlace : QelMovedCopies);
    // Read before the run, since a move in place may change this very object.
    const double before = ImplOf(object)->position.GetX();
    manager.Add(object, nullptr);
    manager.Run();
    EXPECT_EQ(ImplOf(manager.ReadImage(object))->position.GetX(), before + 1.0);
    Forget();
    WatchNewObjects();
  }

  void WatchNewObjects() {
    for (auto& factory : _factories) {
      const QelKvoContainer& container = factory->Container();
      const QelKvoObject* const first = container.GetFirstInternal();
      for (const QelKvoObject* object = first; object;) {
        // Only an interface that is new to the map gets a reference, so a second pass over the
        // same object leaves its count alone.
        if (_watched.try_emplace(object->GetInterface()).second) object->GetInterface()->AddRef();
        object = container.GetNextInternal(object);
        // The loop ends on a null successor or on coming round to the first object again.
        if (object == first) break;
      }
    }
  }

  void Close() {
    std::unique_ptr<QelTestFactory>& factory = _factories[_random() % 2];
    factory.reset();
    factory = std::make_unique<QelTestFactory>(AnyMode());
    // Runs after the old factory is gone, since only then are its objects null.
    Forget();
  }

  // Lets go of the removed objects.
  void Forget() {
    for (auto watched = _watched.begin(); watched != _watched.end();) {
      if (!watched->first->IsNull()) {
        ++watched;
        continue;
      }
      // Gives back the recorded holds but not the uses, because the object that counted them is
      // gone.
      for (unsigned i = watched->second.holds; i > 0; --i) watched->first->Release();
      watched = _watched.erase(watched);
    }
  }

  std::mt19937 _random;
  std::unique_ptr<QelTestFactory> _factories[2];
  // Ordered by address, so one seed can pick different objects when memory is laid out
  // differently.
  std::map<QelIKvoObject*, Watched> _watched;
};

}  // namespace

TEST(QelObjectModelTest, EveryCountIsWhatTheLinksSay) {
  const int before = QelTestObjectKvo::alive;
  for (unsigned seed = 1; seed <= 10; ++seed) {
    {
      Walk walk(seed);
      for (int step = 0; step < 5000; ++step) {
        walk.Step();
        if (step % 50 == 0) walk.Check();
        // A failed ASSERT in Check leaves only Check, so the loop has to stop itself.
        if (HasFatalFailure()) FAIL() << "seed " << seed << ", step " << step;
      }
    }
    // Counted after the inner block, when the walk and its factories have been destroyed.
    ASSERT_EQ(QelTestObjectKvo::alive, before) << "seed " << seed;
  }
}

TEST(QelObjectModelTest, QueriesRunTogether) {
  QelTestFactory factory;
  QelTestObjectKvo* const surface = factory.Create();
  for (int i = 0; i < 50; ++i) factory.Create({surface});
  std::vector<std::thread> threads;
  for (int i = 0; i < 4; ++i) {
    threads.emplace_back([&] {
      QelListPtrQelIKvoObject links;
      // The surface was created first and has tag 1 and no links; tags 2 to 51 each link to it
      // once.
      for (unsigned tag = 1; tag <= 51; ++tag) {
        QelIKvoObject* const object = factory.Container().FindObjectFromTag(tag);
        object->AddRef();
        object->GetAllLinks(links);
        EXPECT_EQ(links.Size(), tag == 1 ? 0 : 1);
        object->Release();
      }
    });
  }
  for (std::thread& thread : threads) thread.join();
  EXPECT_EQ(surface->GetInterface()->GetInterfaceCount(), 1u);
}

TEST(QelObjectModelTest, CostsGrowWithTheNumberOfObjects) {
  EXPECT_LT(sizeof(QelGeometryKvo) + sizeof(QelIKvoObject), 200u);

  // Many on one surface, in chains of a hundred, and removed one by one.
  const auto secondsFor = [](int count) {
    const auto start = std::chrono::steady_clock::now();
    QelTestFactory factory;
    QelTestObjectKvo* const surface = factory.Create();
    std::vector<QelTestObjectKvo*> objects{surface};
    for (int i = 0; i < count; ++i) {
      // Objects 0, 100, 200 and so on link to the surface twice and start a chain; the others link
      // to the surface and to the one before.
      objects.push_back(factory.Create({surface, i % 100 == 0 ? surface : objects.back()}));
    }
    // Runs from the newest down, so the next object in the chain is already removed. The surface
    // is at index 0, so index i is the i-th object after it.
    for (int i = count; i > count / 2; --i) {
      EXPECT_TRUE(factory.Container().RemovingObject(objects[static_cast<std::size_t>(i)]));
    }
    factory.Container().RemoveAllContents(1);
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
  };
  const double few = secondsFor(100000), many = secondsFor(1000000);
  RecordProperty("seconds_for_a_million", std::to_string(many));
  EXPECT_LT(many, 40.0 * few);  // ten times as many; a quadratic cost would take a hundred times as long
}
