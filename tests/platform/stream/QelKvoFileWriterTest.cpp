/*
 * Tests that saving to a file either replaces it completely or leaves it as it was. The fixture
 * saves a small model, remembers the bytes of the file and then changes the model, so that a
 * finished save can be told from a failed one. The tests then let system calls, allocations or the
 * model itself fail and compare the file and its directory with what was there before. Others
 * cover links, permissions, leftover files and paths that cannot be opened.
 */
#include "platform/stream/QelKvoFileWriter.h"

#include <gtest/gtest.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <filesystem>
#include <fstream>
#include <limits>

#include "platform/framework/QelKvoOutput.h"
#include "platform/functions/QelTestAllocations.h"
#include "platform/mathematics/QelKvoStreamError.h"
#include "platform/stream/QelKvoFileReader.h"
#include "platform/stream/QelStreamTestObjects.h"

namespace {

namespace fs = std::filesystem;
using Bytes = std::vector<unsigned char>;

// Lets some of the system's calls succeed; then the disk is full. Each write takes a few bytes only.
class FullDisk final : public QelKvoFileWriter {
 public:
  // With successes = 3 the first three calls pass, and the fourth and later ones fail.
  FullDisk(std::string path, int successes) : QelKvoFileWriter(std::move(path)), _successes(successes) {}

 protected:
  ssize_t WriteSome(int file, const void* bytes, std::size_t size) override {
    // Taking at most 50 bytes at a time forces the writer to go on with the rest after a short
    // write, and gives the test more places to fail.
    return IsFull() ? -1 : QelKvoFileWriter::WriteSome(file, bytes, std::min<std::size_t>(size, 50));
  }
  int Synchronise(int file) override { return IsFull() ? -1 : QelKvoFileWriter::Synchronise(file); }
  int CloseFile(int file) override {
    // The real file is closed even when a failure is reported, so no descriptor stays open. Asking
    // IsFull afterwards also makes sure that errno holds ENOSPC and not something the real call
    // left there.
    const int closed = QelKvoFileWriter::CloseFile(file);
    return IsFull() ? -1 : closed;
  }
  int Rename(const char* from, const char* to) override {
    return IsFull() ? -1 : QelKvoFileWriter::Rename(from, to);
  }

 private:
  bool IsFull() {
    errno = ENOSPC;
    return _successes-- <= 0;
  }
  int _successes;
};

class QelKvoFileWriterTest : public testing::Test {
 protected:
  // The process number in the directory name keeps test programs that run side by side apart. The
  // point with tag 1 and the user with tag 2 go into the old file.
  QelKvoFileWriterTest() : directory(fs::path(testing::TempDir()) / ("qel" + std::to_string(::getpid()))) {
    QelDeclareStreamTestTypes();
    fs::create_directories(directory);
    path = (directory / "model").string();
    model.CreateUser({&model.CreatePoint(1, 2, 3)}, {1.0, 2.0, 3.0});
    SaveTo(path);
    old = QelKvoReadFile(path);
    // This third object is not in the old file, so a save that succeeds has to change the bytes.
    model.CreatePoint(4, 5, 6);
  }
  ~QelKvoFileWriterTest() override { fs::remove_all(directory); }

  // Serialize_AllContents also completes the save, so no Close is needed, and a failing rename
  // comes out of this call as an exception.
  void SaveTo(QelKvoStream& stream) {
    stream.GetImpl()->CastToKvoImpl()->Serialize_AllContents(stream, model.Data(), 999, nullptr);
  }
  void SaveTo(const std::string& file) {
    QelKvoStream stream(file, 11, 1);
    SaveTo(stream);
  }
  void SaveTo(std::unique_ptr<QelKvoFileWriter> writer) {
    QelKvoStream stream(std::move(writer));
    SaveTo(stream);
  }
  // The old file is as it was, and alone.
  bool IsUntouched() const {
    return QelKvoReadFile(path) == old && std::distance(fs::directory_iterator(directory), {}) == 1;
  }

  fs::path directory;
  std::string path;
  QelStreamTestModel model;
  Bytes old;
};

TEST_F(QelKvoFileWriterTest, KeepsTheOldFileWhateverFails) {
  int successes = 0;
  // Each round lets one more system call succeed, so every step of the save is once the first to
  // fail. The loop ends with the first save that gets through.
  for (;; ++successes) {
    try {
      SaveTo(std::make_unique<FullDisk>(path, successes));
      break;
    } catch (const QelKvoStreamError& error) {
      EXPECT_EQ(error.GetFault(), QelKvoStreamFaultWrite);
      EXPECT_EQ(error.GetText(), path + ": cannot save, the old file is unchanged: No space left on device");
      ASSERT_TRUE(IsUntouched()) << successes;
    }
  }
  EXPECT_GT(successes, 8);  // several writes and the three calls that end them
  QelStreamTestModel copy;
  copy.Load(QelKvoReadFile(path));
  EXPECT_EQ(copy.Container().GetObjectCount(), 3u);
  EXPECT_EQ(copy.Save(), model.Save());
}

// A new file is left behind when the program is killed. Others may be saving beside it.
TEST_F(QelKvoFileWriterTest, RemovesWhatKilledSavesLeft) {
  std::ofstream(directory / ".saving-1-1") << "half a model";
  QelKvoFileWriter other((directory / "other").string());
  // This opens a second new file in the same directory, which the save below must not take for a
  // leftover.
  other.Open();
  SaveTo(path);
  // The two entries are the model and the file still open for other; the leftover is gone.
  EXPECT_EQ(std::distance(fs::directory_iterator(directory), {}), 2);
  other.Commit();
  EXPECT_TRUE(fs::exists(directory / "other"));
}

TEST_F(QelKvoFileWriterTest, KeepsTheOldFileWhenTheModelCannotBeSaved) {
  model.CreatePoint(1, 2, std::numeric_limits<double>::infinity());
  QelKvoStream stream(path, 11, 1);
  EXPECT_THROW(SaveTo(stream), QelKvoStreamError);
  // The stream still exists here, so the failed save itself must have left no second file in the
  // directory.
  EXPECT_TRUE(IsUntouched());
}

TEST_F(QelKvoFileWriterTest, ThrowsAwayWhatNobodyCompletes) {
  QelKvoOutput messages(3);
  QelKvoOutput* const previous = QelKvoOutput::Redirect(2, &messages);
  {
    QelKvoStream stream(path, 11, 1);
    // One object is written but the stream is not closed, so its destructor throws the new file
    // away and reports it.
    stream.GetImpl()->CastToKvoImpl()->Serialize_Object(stream, &model.Find<QelTestPointKvo>(1));
  }
  EXPECT_EQ(messages.GetText(), path + ": not saved, since the save was not completed\n");
  { QelKvoStream(path, 11, 1).Close(); }  // nothing was written
  // The messages object is local, so the redirection has to end before the test does.
  QelKvoOutput::Redirect(2, previous);
  EXPECT_TRUE(IsUntouched());
}

TEST_F(QelKvoFileWriterTest, FollowsLinksAndKeepsPermissions) {
  const fs::path link = directory / "link", dangling = directory / "dangling";
  fs::create_symlink("model", link);
  fs::create_symlink("new", dangling);
  fs::permissions(path, fs::perms::owner_read | fs::perms::owner_write | fs::perms::group_read);
  // The save goes through the link to the file behind it. For the dangling link this creates the
  // target, and both links stay links.
  SaveTo(link.string());
  SaveTo(dangling.string());
  EXPECT_TRUE(fs::is_symlink(link) && fs::is_symlink(dangling));
  EXPECT_EQ(fs::status(path).permissions(),
            fs::perms::owner_read | fs::perms::owner_write | fs::perms::group_read);
  EXPECT_NE(QelKvoReadFile(path), old);
  EXPECT_EQ(QelKvoReadFile(path), QelKvoReadFile((directory / "new").string()));
}

TEST_F(QelKvoFileWriterTest, TellsAtOnceWhatItCannotOpen) {
  const struct {
    std::string path;
    const char* reason;
  } cases[] = {{(directory / "none" / "model").string(), "No such file or directory"},
               {directory.string(), "not an ordinary file"},
               {"/dev/null", "not an ordinary file"}};
  for (const auto& c : cases) {
    for (const int type : {11, 28}) {
      try {
        // The constructor itself has to throw, for writing (11) as well as for reading (28).
        QelKvoStream stream(c.path, type, 0);
        ADD_FAILURE() << c.path;
      } catch (const QelKvoStreamError& error) {
        EXPECT_EQ(error.GetFault(), QelKvoStreamFaultOpen);
        EXPECT_EQ(error.GetText(), c.path + ": cannot open: " + c.reason);
      }
    }
  }
}

// Lets the n-th allocation fail for n = 0, 1, 2 and so on, first alone and then with all that
// follow it.
TEST_F(QelKvoFileWriterTest, LeavesNothingBehindWithoutMemory) {
  const int alive = QelStreamThingKvo::alive;
  for (const bool all : {false, true}) {
    for (int n = 0;; ++n) {
      QelStreamTestModel copy;
      bool isLoaded = false;
      try {
        // Made before the stream and so destroyed after it, which means that the stream's
        // destructor also runs while allocations fail.
        const QelFailingAllocations failing(n, all);
        QelKvoStream stream(path, 28, 0);
        stream.GetImpl()->CastToKvoImpl()->Unserialize_KvoGeom(stream, 2, copy.Data(), 0, nullptr);
        isLoaded = true;
      } catch (const std::exception&) {
        // An exception that no failed allocation explains is a real error and is passed on.
        if (!QelFailingAllocations::HasFailed()) throw;
      }
      // A load may succeed although an allocation failed, so success alone does not end the loop.
      if (isLoaded && !QelFailingAllocations::HasFailed()) break;
      ASSERT_EQ(QelStreamThingKvo::alive, alive + (isLoaded ? 2 : 0)) << n;
      ASSERT_EQ(copy.Container().GetObjectCount(), isLoaded ? 2u : 0u) << n;
    }
    for (int n = 0;; ++n) {
      bool isSaved = false;
      try {
        const QelFailingAllocations failing(n, all);
        SaveTo(path);
        isSaved = true;
      } catch (const std::exception&) {
        if (!QelFailingAllocations::HasFailed()) throw;
      }
      // Unlike a load, any successful save ends the loop: it has replaced the file, which can't
      // equal the old bytes any more.
      if (isSaved) break;
      ASSERT_TRUE(IsUntouched()) << n;
      ASSERT_FALSE(model.Find<QelTestPointKvo>(1).IsStreamed());
    }
    // The next round starts from the file that was just written.
    old = QelKvoReadFile(path);
  }
}

}  // namespace
