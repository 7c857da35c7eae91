/*
 * Tests whole images of a model: a header followed by numbered records, each with links, data and
 * attributes. Most tests fill a QelStreamTestModel, save it, load the bytes into a second model
 * and compare objects, tags and links. Others change a saved image through QelTestImage, to show
 * that a load names the fault and leaves no object behind. The rest cover old stream versions,
 * objects that can't be saved, choices of objects and several images in one text stream.
 */
#include "platform/stream/QelKvoStreamKvoImpl.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cstring>
#include <functional>
#include <limits>
#include <sstream>
#include <tuple>

#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/mathematics/QelKvoStreamError.h"
#include "platform/stream/QelCrc32c.h"
#include "platform/stream/QelKvoImageFormat.h"
#include "platform/stream/QelKvoStreamControl.h"
#include "platform/stream/QelStreamTestObjects.h"
#include "platform/stream/QelTestImage.h"

namespace {

using namespace QelKvoImageFormat;
using Bytes = std::vector<unsigned char>;
using Image = QelTestImage;

class QelKvoStreamKvoImplTest : public testing::Test {
 protected:
  QelKvoStreamKvoImplTest() {
    QelDeclareStreamTestTypes();
    QelDeclareStreamStandIns();
  }
  // The models are local to the test bodies and already gone here, so an object that is still
  // alive has lost its owner.
  ~QelKvoStreamKvoImplTest() override { EXPECT_EQ(QelStreamThingKvo::alive, 0); }
};

QelKvoStreamKvoImpl& EngineOf(QelKvoStream& stream) { return *stream.GetImpl()->CastToKvoImpl(); }

// The fault of a load that must leave nothing behind; 0 when it succeeds.
int LoadFault(const Bytes& image, std::string* text = nullptr) {
  QelStreamTestModel model;
  // The caller's own models may hold living objects, so the count is compared with this one and
  // not with zero.
  const int before = QelStreamThingKvo::alive;
  int fault = 0;
  try {
    // Only a QelKvoStreamError counts as a refusal. Another exception passes through and fails the
    // test.
    model.Load(image);
  } catch (const QelKvoStreamError& error) {
    fault = error.GetFault();
    if (text) *text = error.GetText();
    EXPECT_EQ(model.Container().GetObjectCount(), 0u);
    EXPECT_EQ(QelStreamThingKvo::alive, before);
  }
  return fault;
}

// Users come before what they need; there are late links and attributes of all kinds.
void FillModel(QelStreamTestModel& model) {
  auto& user = model.Create<QelTestUserKvo>();
  auto& second = model.Create<QelTestUserKvo>();
  auto& point = model.CreatePoint(1, 2, 3);
  auto& last = model.CreatePoint(4, 5, 6);
  user.Need(point.GetInterface());
  user.Need(second.GetInterface());
  user.values = {1.5, -0.0, 1e300};
  user.scale = 2.5;
  second.Need(last.GetInterface());
  // This closes a circle, since user needs second. It is allowed because a protected object is
  // linked late and is not a need.
  second.Protect(user.GetInterface());
  point.Show();
  point.PutColor(1, 2, 250);
  last.SetRemovable(true);
  for (const QelKvoAttrId* const id :
       {&QelStreamTestAttribute::GetKnownId(), &QelStreamTestAttribute::GetForeignId(),
        &QelStreamTestAttribute::GetNeededId()}) {
    auto* const attribute = new QelStreamTestAttribute(*id);
    attribute->text = id->GetSecondName();
    // The user needs the point that carries the attributes, so a needed link back to it would be a
    // circle. The needed link therefore goes to last, which needs nothing.
    attribute->link =
        id == &QelStreamTestAttribute::GetNeededId() ? last.GetInterface() : user.GetInterface();
    point.PutAttribute(attribute);
    // The point holds the attribute from here on; this gives up the reference that new brought.
    attribute->Release();
  }
}

// Fixes the format byte by byte for a single point. An image that merely survives a round trip
// could still have changed its layout.
TEST_F(QelKvoStreamKvoImplTest, WritesThePointOfTheFormat) {
  const Bytes expected{
      0x89, 0x51, 0x4B, 0x56, 0x4F, 0x0D, 0x0A, 0x1A, 0x01, 0x00, 0x00, 0x00, 0xAE, 0x06, 0x00, 0x00, 0x84,
      0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x01, 0x00, 0x00, 0x00, 0x03, 0x00, 0x00, 0x00, 0x00, 0x00,
      0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00,
      0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0xA0, 0x59, 0x72, 0xA3, 0x4B, 0x4F, 0x42, 0x4A,
      0x44, 0x00, 0x00, 0x00, 0x01, 0x00, 0x00, 0x00, 0x0A, 0x00, 0x01, 0x00, 0x07, 0x00, 0x00, 0x00, 0x00,
      0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x18, 0x00,
      0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0xF0, 0x3F, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00,
      0x40, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x08, 0x40, 0x1E, 0xC3, 0x5F, 0xF0};
  QelStreamTestModel model;
  auto& point = model.Create<QelTestCartesianPointKvo>();
  point.point = QelMathPoint(1, 2, 3);
  point.SetTag(7);
  point.Show();

  QelKvoStream out(0, 11, 1);
  // A fixed version keeps the expected bytes valid when the current stream version moves on.
  out.GetImpl()->SetVersion(1710);
  EngineOf(out).Serialize_Object(out, &point);
  // The mark stays on the object as long as the image is open, and Close takes it away.
  EXPECT_TRUE(point.IsStreamed());
  out.Close();
  EXPECT_FALSE(point.IsStreamed());
  Bytes image = QelBytesOf(out);
  // The copies below write at fixed places, so a wrong size has to end the test first.
  ASSERT_EQ(image.size(), expected.size());
  std::memcpy(image.data() + 44, expected.data() + 44, 4);  // the build number
  std::memcpy(image.data() + 60, expected.data() + 60, 4);  // the checksum over it
  EXPECT_EQ(image, expected);

  QelStreamTestModel copy;
  QelListPtrQelIKvoObject read;
  // The fixed bytes are loaded, not the image just written, so the reader is tested apart from the
  // writer.
  QelKvoStream in(expected.data(), expected.size());
  EngineOf(in).Unserialize_KvoGeom(in, 1, copy.Data(), 0, &read);
  ASSERT_EQ(read.Size(), 1);
  const auto& loaded = copy.Find<QelTestCartesianPointKvo>(7);
  // The list counts from 1.
  EXPECT_EQ(loaded.GetInterface(), read[1]);
  EXPECT_EQ(loaded.point.SquareDistanceTo(point.point), 0.0);
  EXPECT_TRUE(loaded.IsShown());
}

TEST_F(QelKvoStreamKvoImplTest, GivesBackAWholeModel) {
  QelStreamTestModel model(QelKvoExplicit);
  model.Container().SetUnit(25.4);
  FillModel(model);
  // The destroyed point and the removed one after it have used up tags but are not saved. The copy
  // must still know the last tag given, or it would hand out these tags again.
  model.Create<QelTestPointKvo>().SelfDestruction();
  model.Container().RemovingObject(&model.CreatePoint(0, 0, 0));  // its tag isn't given again
  const Bytes image = model.Save();
  // A second save gives the same bytes, so the first one has left no trace in the model.
  EXPECT_EQ(model.Save(), image);

  QelStreamTestModel copy;
  copy.Load(image);
  EXPECT_EQ(copy.Container().GetUnit(), 25.4);
  EXPECT_EQ(copy.Data()->GetLastTag(), model.Data()->GetLastTag());
  EXPECT_EQ(copy.Data()->GetStreamVersion(), QelCurrentStreamVersion);
  EXPECT_EQ(copy.Container().GetObjectCount(), model.Container().GetObjectCount());
  const auto& user = copy.Find<QelTestUserKvo>(1);
  const auto& second = copy.Find<QelTestUserKvo>(2);
  const auto& point = copy.Find<QelTestPointKvo>(3);
  const auto& last = copy.Find<QelTestPointKvo>(4);
  // The links lead to objects of the copy, in the order in which they were added.
  EXPECT_EQ(user.needed, (std::vector<QelIKvoObject*>{point.GetInterface(), second.GetInterface()}));
  // This comparison doesn't tell -0.0 from 0.0. A sign lost in loading would show in the image
  // comparison at the end.
  EXPECT_EQ(user.values, (std::vector<double>{1.5, -0.0, 1e300}));
  EXPECT_EQ(user.scale, 2.5);
  // An image in the current version needs no correction after loading.
  EXPECT_EQ(user.corrections, 0);
  EXPECT_EQ(second.late, std::vector<QelIKvoObject*>{user.GetInterface()});
  EXPECT_TRUE(point.IsShown() && point.IsExplicit() && !last.IsShown() && last.IsRemovable());
  unsigned char red = 0, green = 0, blue = 0;
  point.GetColor(red, green, blue);
  // 1 * 10000 + 2 * 100 + 250 = 10450.
  EXPECT_EQ(red * 10000 + green * 100 + blue, 10450);
  EXPECT_EQ(point.GetStreamOrigin(), QelKvoReadFromStream);
  const auto* const known =
      static_cast<QelStreamTestAttribute*>(point.GetAttribute(&QelStreamTestAttribute::GetKnownId()));
  EXPECT_EQ(known->text, "Known");
  EXPECT_EQ(known->link, user.GetInterface());
  // What nobody here knows is kept too.
  EXPECT_EQ(copy.Save(), image);
}

TEST_F(QelKvoStreamKvoImplTest, GivesBackWhatHangsOnTheModel) {
  QelStreamTestModel model(QelKvoExplicit);
  auto& point = model.CreatePoint(1, 2, 3);
  const QelKvoAttrId& id = QelStreamTestAttribute::GetKnownId();
  auto* const attribute = new QelStreamTestAttribute(id);
  attribute->text = "Model";
  attribute->link = point.GetInterface();
  // The attribute is put on the handle for one mode, and the loop below finds it through the
  // handles of both.
  model.Container().GetHandle(QelKvoExplicit)->PutAttribute(attribute);
  attribute->Release();

  QelStreamTestModel copy(QelKvoExplicit);
  copy.Load(model.Save());
  for (const QelKvoMode mode : {QelKvoOrdinary, QelKvoExplicit}) {
    EXPECT_EQ(model.Container().GetHandle(mode)->GetAttribute(&id), attribute);
    const auto* const read =
        dynamic_cast<QelStreamTestAttribute*>(copy.Container().GetHandle(mode)->GetAttribute(&id));
    ASSERT_NE(read, nullptr);
    EXPECT_EQ(read->text, "Model");
    EXPECT_EQ(read->link, copy.Find<QelTestPointKvo>(1).GetInterface());
  }
  // Deleting through the container has to empty the handle as well.
  copy.Container().DeleteAllAttribute();
  EXPECT_EQ(copy.Container().GetHandle(QelKvoExplicit)->GetNextAttribute(nullptr), nullptr);
}

// Its record has grown since stream version 1500. What it needs, only GetLinks tells.
struct Material final : QelKvoStreamAttribute {
  explicit Material(const QelKvoAttrId& itsId) : id(itsId) {}
  const QelKvoAttrId* GetAttrId() const override { return &id; }
  int _IsStreamable(int, unsigned char&) const override { return 1; }
  void Stream(QelKvoStream& stream) const override {
    stream.GetImpl()->WriteDouble(density, "Density");
    // The price exists only from version 1500 on. UnStream has to ask the same question, or it
    // would read past the end of an older record.
    if (stream.GetImpl()->GetVersion() >= 1500) stream.GetImpl()->WriteDouble(price, "Price");
  }
  void GetLinks(QelListPtrQelIKvoObject& links) const override { links = needed; }
  // The links come from the caller, in place of those that GetLinks named during the save; the
  // record itself holds only numbers.
  void UnStream(QelListPtrQelIKvoObject& links, QelKvoStream& stream) override {
    needed = links;
    stream.GetImpl()->ReadDouble(density, "Density");
    if (stream.GetImpl()->GetVersion() >= 1500) stream.GetImpl()->ReadDouble(price, "Price");
  }

  // Only a reference is held, so the id has to outlive the attribute. The test makes its ids
  // static for this.
  const QelKvoAttrId& id;
  double density = 0, price = 0;
  QelListPtrQelIKvoObject needed;
};

// An attribute whose id is unknown during loading is kept as data and becomes an object once its
// id is registered. The test goes through this in order: save, load without the id, save again,
// register, ask.
TEST_F(QelKvoStreamKvoImplTest, AttributesWaitForTheirComponent) {
  QelStreamTestModel model;
  static const QelKvoAttrId unknown("QelStreamTest", "Material", QelKvoAttrId::NotRegistered{});
  auto* const material = new Material(unknown);
  material->density = 7.85;
  model.CreatePoint(1, 2, 3).PutAttribute(material);
  // These points get the tags 2 and 3, and the point with the attribute has tag 1.
  for (int k = 0; k < 2; ++k) material->needed.Append(model.CreatePoint(k, 0, 0).GetInterface());
  material->Release();
  QelStreamTestModel early;
  // Version 1120 is older than 1500, so the record holds the density but no price.
  early.Load(model.Save(1120));
  // Taken before the id is registered: the image is in the current version, while the attribute
  // data in it still have the form of version 1120.
  const Bytes savedWithoutIt = early.Save();

  static const QelKvoAttrId known("QelStreamTest", "Material",
                                  []() -> QelKvoStreamAttribute* { return new Material(known); });
  auto& point = early.Find<QelTestPointKvo>(1);
  // Asking for the attribute makes the object from the kept data, read in the version they were
  // written in.
  const auto* const made = dynamic_cast<Material*>(point.GetAttribute(&known));
  ASSERT_NE(made, nullptr);
  EXPECT_EQ(made->density, 7.85);
  EXPECT_EQ(made->needed, (QelListPtrQelIKvoObject{early.Find<QelTestPointKvo>(2).GetInterface(),
                                                   early.Find<QelTestPointKvo>(3).GetInterface()}));
  // The attribute appears once in the sequence: the object has taken the place of the kept data
  // and does not stand beside them.
  EXPECT_EQ(point.GetNextAttribute(nullptr), made);
  EXPECT_EQ(point.GetNextAttribute(made), nullptr);
  point.ReleaseAttribute(point.GetAttribute(&known));
  EXPECT_EQ(point.GetAttribute(&known), nullptr);

  // Data in the form of another version are none of its own, and stay.
  QelStreamTestModel late;
  late.Load(savedWithoutIt);
  EXPECT_EQ(late.Find<QelTestPointKvo>(1).GetAttribute(&known), nullptr);
  // The kept data go out again unchanged, even though the id is known by now.
  EXPECT_EQ(late.Save(), savedWithoutIt);
}

TEST_F(QelKvoStreamKvoImplTest, RefusesEveryDamagedByteAndEveryCut) {
  QelStreamTestModel model;
  FillModel(model);
  const Bytes image = model.Save();
  // The whole image has to load, or the refusals below would prove nothing.
  ASSERT_EQ(LoadFault(image), 0);
  for (std::size_t i = 0; i < image.size(); ++i) {
    Bytes damaged = image;
    // One bit is flipped in each byte, and its place moves along: bit 0 in byte 0, bit 2 in byte
    // 10. Which fault is reported depends on the place, so only a refusal is asked for.
    damaged[i] ^= 1u << i % 8;
    EXPECT_NE(LoadFault(damaged), 0) << i;
    const Bytes cut(image.begin(), image.begin() + static_cast<std::ptrdiff_t>(i));
    // An empty image has no beginning that could be recognised, which is a fault of format. From
    // one byte up to one less than the whole it counts as cut short.
    EXPECT_EQ(LoadFault(cut), i == 0 ? QelKvoStreamFaultFormat : QelKvoStreamFaultShort) << i;
  }
}

// Each case makes one statement of a sound image false and seals it again. The load has to report
// the right fault, name the place and leave nothing behind.
TEST_F(QelKvoStreamKvoImplTest, BelievesNothingThatAnImageSays) {
  QelStreamTestModel model;
  auto& point = model.CreatePoint(1, 2, 3);
  auto& other = model.CreatePoint(4, 5, 6);
  auto& user = model.CreateUser({&point, &other}, {1.0, 2.0});
  user.Protect(model.CreateUser({&other}).GetInterface());
  const Bytes image = model.Save();
  // An image that is only sealed still loads, so the faults below come from the changes.
  ASSERT_EQ(LoadFault(Image(image).Seal()), 0);

  constexpr int kNewer = QelCurrentStreamVersion + 1;
  const std::string newer = "(stream version " + std::to_string(kNewer) + ", this release reads up to " +
                            std::to_string(QelCurrentStreamVersion) + ")";

  // Records: 1 the root, 2 and 3 the points, 4 the user, 5 the other user.
  const struct {
    // A record's number is its tag plus 1, because the root comes first: record 4 is the user with
    // tag 3.
    int fault;
    // Only a part of the message is compared, enough to show which check has spoken.
    const char* text;
    // Links count from 0. Links 0 and 1 of record 4 are its needs and may not name the root, the
    // record itself or the later user. Link 2 is the late one, which may point forward to record
    // 5, but 0 and 6 lie outside the five records. Data are addressed by byte, so (2, 8) is the
    // second coordinate of the first point.
    std::function<void(Image&)> change;
  } cases[] = {
      {QelKvoStreamFaultNewer, "format 2", [](Image& i) { i.GetHeader().format = 2; }},
      {QelKvoStreamFaultNewer, newer.c_str(), [](Image& i) { i.GetHeader().version = kNewer; }},
      {QelKvoStreamFaultNewer, "unknown options", [](Image& i) { i.GetHeader().options = 2; }},
      {QelKvoStreamFaultNewer, "unknown options", [](Image& i) { i.GetHeader().csvKinds = 1; }},
      {QelKvoStreamFaultDamaged, "header", [](Image& i) { i.GetHeader().version = 999; }},
      {QelKvoStreamFaultDamaged, "header", [](Image& i) { i.GetHeader().records = 4000000000u; }},
      {QelKvoStreamFaultDamaged, "header", [](Image& i) { i.GetHeader().contents = 4; }},
      {QelKvoStreamFaultDamaged, "record 6", [](Image& i) { i.GetHeader().records = 6; }},
      {QelKvoStreamFaultShort, "announced", [](Image& i) { i.GetHeader().length = ~0ull; }},
      {QelKvoStreamFaultDamaged, "record 2", [](Image& i) { i.GetFrame(2).number = 3; }},
      {QelKvoStreamFaultDamaged, "record 2", [](Image& i) { i.GetFrame(2).length = 0xFFFFFFF0; }},
      {QelKvoStreamFaultDamaged, "record 2", [](Image& i) { i.GetFrame(2).links = 0x40000000; }},
      {QelKvoStreamFaultDamaged, "record 2", [](Image& i) { i.GetFrame(2).dataLength = 0xFFFFFFFF; }},
      {QelKvoStreamFaultDamaged, "record 2", [](Image& i) { i.GetFrame(2).dataLength = 20; }},
      {QelKvoStreamFaultDamaged, "record 2", [](Image& i) { i.GetFrame(2).attributes = 1; }},
      {QelKvoStreamFaultDamaged, "record 2", [](Image& i) { i.GetFrame(2).type = 1; }},
      {QelKvoStreamFaultDamaged, "record 2", [](Image& i) { i.GetFrame(2).tag = 0; }},
      {QelKvoStreamFaultDamaged, "record 3", [](Image& i) { i.GetFrame(3).tag = i.GetFrame(2).tag; }},
      {QelKvoStreamFaultType, "type 9999", [](Image& i) { i.GetFrame(2).type = 9999; }},
      {QelKvoStreamFaultType, "type 194", [](Image& i) { i.GetFrame(4).type = 194; }},
      {QelKvoStreamFaultType, "type 9012 does not exist in stream version 1011",
       [](Image& i) { i.GetHeader().version = 1011, i.GetFrame(4).type = 9012; }},
      {QelKvoStreamFaultLink, "record 4", [](Image& i) { i.GetLink(4, 0) = 1; }},
      {QelKvoStreamFaultLink, "record 4", [](Image& i) { i.GetLink(4, 0) = 4; }},
      {QelKvoStreamFaultLink, "record 4", [](Image& i) { i.GetLink(4, 0) = 5; }},
      {QelKvoStreamFaultLink, "record 4", [](Image& i) { i.GetLink(4, 2) = 0; }},
      {QelKvoStreamFaultLink, "record 4", [](Image& i) { i.GetLink(4, 2) = 6; }},
      {QelKvoStreamFaultLink, "record 5 (type 9001, tag 4): wrong link or kind",
       [](Image& i) { i.GetLink(5, 0) = 4; }},
      {QelKvoStreamFaultValue, "record 4 (type 9001, tag 3): bad value \"ValuesCount\"",
       [](Image& i) { i.GetData<std::uint32_t>(4, 0) = 0xFFFFFFFF; }},
      {QelKvoStreamFaultValue, "record 2 (type 9010, tag 1): bad value \"Point\"",
       [](Image& i) { i.GetData<std::uint64_t>(2, 8) = 0x7FF8000000000000; }},
      {QelKvoStreamFaultValue, "\"Unit\"", [](Image& i) { i.GetData<std::uint64_t>(1, 4) = 0; }},
      {QelKvoStreamFaultValue, "\"ScaleCategory\"", [](Image& i) { i.GetData<std::int32_t>(1, 0) = 3; }},
  };
  for (const auto& c : cases) {
    // Each case starts from a new copy, so changes don't add up.
    Image changed(image);
    c.change(changed);
    std::string text;
    EXPECT_EQ(LoadFault(changed.Seal(), &text), c.fault) << c.text << text;
    EXPECT_NE(text.find(c.text), std::string::npos) << text;
  }
}

// A macro point may stand before the records it needs, while an ordinary user that links to a
// later record is refused. Saving doesn't produce this order here, so the test rearranges an
// image.
TEST_F(QelKvoStreamKvoImplTest, ReadsMacroPointsBeforeTheirComponents) {
  QelStreamTestModel model;
  model.CreatePoint(1, 2, 3);
  model.CreatePoint(4, 5, 6);
  model.CreateUser<QelTestMacroPointKvo>({&model.Find<QelTestPointKvo>(1)});
  // Records 2 and 4 change places: a macro point in front.
  Image image(model.Save());
  Bytes bytes = image.Seal();
  // The records follow the header without gaps, and each length covers the whole record, so record
  // 2 starts after the header and the length of record 1.
  const auto begin = bytes.begin() + sizeof(Header) + image.GetFrame(1).length;
  const auto last = bytes.end() - image.GetFrame(4).length;
  // The macro point with tag 3 comes to the front, and the points with tags 1 and 2 move back to
  // the second and third place after the root.
  std::rotate(begin, last, bytes.end());
  Image turned(bytes);
  // Records have to be numbered in the order in which they stand, so the numbers are given anew.
  for (std::uint32_t number = 2; number <= 4; ++number) turned.GetFrame(number).number = number;
  // Record 4 is now the point with tag 2, so the macro point has to be linked to that one and no
  // longer to tag 1.
  turned.GetLink(2, 0) = 4;

  QelStreamTestModel copy;
  copy.Load(turned.Seal());
  const auto& macro = copy.Find<QelTestMacroPointKvo>(3);
  EXPECT_EQ(macro.needed, std::vector<QelIKvoObject*>{copy.Find<QelTestPointKvo>(2).GetInterface()});
  // The macro point was read first and is also the first object in the container.
  EXPECT_EQ(copy.Container().GetFirstInternal(), &macro);
}

// The length of a record, not what its object reads, decides where the next one starts. This is
// how an older reader gets past fields added at the end.
TEST_F(QelKvoStreamKvoImplTest, SkipsWhatNewerRecordsHaveAtTheirEnd) {
  QelStreamTestModel model;
  auto& user = model.CreateUser({&model.CreatePoint(1, 2, 3)}, {7.0, 8.0});
  model.CreatePoint(4, 5, 6);
  user.scale = 3.0;
  Image image(model.Save());
  // Record 3 is the user, whose data start with the number of values.
  image.GetData<std::uint32_t>(3, 0) = 1;  // one value less: then 8.0 is the scale, and 3.0 is left over
  QelStreamTestModel copy;
  copy.Load(image.Seal());
  EXPECT_EQ(copy.Find<QelTestUserKvo>(2).scale, 8.0);
  // The record after the user is read from the right place, although 8 bytes of the user's data
  // were not used.
  EXPECT_EQ(copy.Find<QelTestPointKvo>(3).point.GetZ(), 6.0);
}

TEST_F(QelKvoStreamKvoImplTest, ReadsAndWritesOldVersions) {
  QelStreamTestModel model;
  model.CreateUser({}, {1.0}).scale = 2.0;
  // The scale of 2.0 is stored in version 1007 but not yet in 1000 or 1001, where the object keeps
  // its default of 1.0. Only what comes from version 1000 is corrected after loading.
  for (const auto& [version, scale, corrections] :
       {std::tuple(1000, 1.0, 1), {1001, 1.0, 0}, {1007, 2.0, 0}}) {
    QelStreamTestModel copy;
    copy.Load(model.Save(version));
    EXPECT_EQ(copy.Data()->GetStreamVersion(), version);
    EXPECT_EQ(copy.Find<QelTestUserKvo>(1).scale, scale);
    EXPECT_EQ(copy.Find<QelTestUserKvo>(1).corrections, corrections);
  }
  // An unknown version is an error of the caller, so the exception has another type than the
  // faults of streams.
  EXPECT_THROW(model.Save(QelCurrentStreamVersion + 1), QelGeometricObjectsInputError);
  const Bytes image = model.Save();
  // This stream was opened on an existing image for reading, so nothing can be saved to it.
  QelKvoStream reading(image.data(), image.size());
  EXPECT_THROW(EngineOf(reading).Serialize_AllContents(reading, model.Data(), 999, nullptr),
               QelKvoStreamError);

  // Its type exists from version 1012 on: saving in 1012 works, and 1011 is refused with a message
  // that names the object.
  model.Create<QelTestNewerKvo>();
  EXPECT_EQ(LoadFault(model.Save(1012)), 0);
  try {
    model.Save(1011);
    ADD_FAILURE();
  } catch (const QelKvoStreamError& error) {
    EXPECT_EQ(error.GetFault(), QelKvoStreamFaultNotWritable);
    EXPECT_EQ(error.GetText(), "stream: QelStreamUserKvo tag 2 cannot be saved in stream version 1011");
  }
  // The user with tag 1 can be written in that version, but the failed save must not leave its
  // mark on it.
  EXPECT_FALSE(model.Find<QelTestUserKvo>(1).IsStreamed());
}

TEST_F(QelKvoStreamKvoImplTest, LeavesOutOnlyWhatItMay) {
  QelStreamTestModel model, elsewhere;
  auto& good = model.CreatePoint(1, 2, 3);
  auto& bad = model.CreatePoint(1, 2, std::numeric_limits<double>::quiet_NaN());
  auto& contact = model.CreateUser<QelTestContactCurveKvo>({&good});
  // Without a control that allows leaving out, one bad object stops the whole save.
  EXPECT_THROW(model.Save(), QelKvoStreamError);

  auto &user = model.CreateUser({&good}), &userOfUser = model.CreateUser({&good, &user});
  // Now user can't be saved without bad, nor userOfUser without user.
  user.Need(bad.GetInterface());
  QelKvoStreamControl control{true, {}};
  QelKvoStream stream(0, 11, 1);
  EngineOf(stream).Serialize_AllContents(stream, model.Data(), 999, &control);
  // One bad value takes everything along that needs it, directly or through another object.
  EXPECT_EQ(control.LeftOut, (std::vector<unsigned>{bad.GetTag(), user.GetTag(), userOfUser.GetTag()}));
  QelStreamTestModel copy;
  copy.Load(QelBytesOf(stream));
  // The one object is good. The contact curve isn't counted in the copy, and LeftOut doesn't name
  // it either.
  EXPECT_EQ(copy.Container().GetObjectCount(), 1u);

  // The next save with the same control has nothing to leave out.
  bad.point = good.point;
  QelKvoStream complete(0, 11, 1);
  EngineOf(complete).Serialize_AllContents(complete, model.Data(), 999, &control);
  EXPECT_TRUE(control.LeftOut.empty());

  // A contact curve that something needs, an object of another model, one that is gone, a circle.
  const auto fails = [&](QelIKvoObject* needed) {
    auto& object = model.CreateUser({&good});
    object.Need(needed);
    EXPECT_THROW(model.Save(), QelKvoStreamError);
    // Once the object with the bad link is removed, the model can be saved again, so the failed
    // save has left nothing in the other objects.
    model.Container().RemovingObject(&object);
    EXPECT_NO_THROW(model.Save());
  };
  fails(contact.GetInterface());
  fails(elsewhere.CreatePoint(1, 2, 3).GetInterface());
  // userOfUser already needs user, so this makes a circle of needs. It stands last because the
  // model can't be saved from here on.
  user.Need(userOfUser.GetInterface());
  EXPECT_THROW(model.Save(), QelKvoStreamError);
}

TEST_F(QelKvoStreamKvoImplTest, SavesChosenObjectsWithWhatTheyNeed) {
  QelStreamTestModel model;
  auto& needed = model.CreatePoint(1, 2, 3);
  auto& user = model.CreateUser({&needed});
  auto& other = model.CreatePoint(4, 5, 6);

  QelKvoStream chosen(0, 11, 1);
  // The same object twice in the list is saved once: the copy holds two objects, the user and the
  // point it needs.
  QelListPtrQelIKvoObject list{user.GetInterface(), user.GetInterface()};
  EngineOf(chosen).Serialize_Federators(chosen, list, 999, nullptr, 0, nullptr);
  QelStreamTestModel copy;
  copy.Load(QelBytesOf(chosen));
  EXPECT_EQ(copy.Container().GetObjectCount(), 2u);

  // Loose objects keep their tags where these are free. The objects may go before the image is complete.
  QelKvoStream loose(0, 11, 1);
  EngineOf(loose).Serialize_Object(loose, &other);
  EngineOf(loose).Serialize_Object(loose, &user);
  // The stream has taken what it needs from the object by now, so removing it before Close does no
  // harm.
  model.Container().RemovingObject(&other);
  loose.Close();
  const Bytes image = QelBytesOf(loose);
  QelKvoStream in(image.data(), image.size());
  QelListPtrQelIKvoObject read;
  // The copy already holds the tags 1 and 2 from the first load.
  EngineOf(in).Unserialize_KvoGeom(in, 1, copy.Data(), 0, &read);
  ASSERT_EQ(read.Size(), 3);
  // The first object had tag 3, which is free in the copy, and keeps it. The next one had a tag
  // that is taken and gets 4 instead.
  EXPECT_EQ(read[1]->GetTag(), 3u);
  EXPECT_EQ(read[2]->GetTag(), 4u);
  // Two objects were there and three have been added.
  EXPECT_EQ(copy.Container().GetObjectCount(), 5u);

  // A whole model doesn't go into another one, and what fails leaves the objects that were there.
  const Bytes whole = QelBytesOf(chosen);
  QelKvoStream again(whole.data(), whole.size());
  // The copy isn't empty, so the image of a whole model is refused before any of its objects is
  // added.
  EXPECT_THROW(EngineOf(again).Unserialize_KvoGeom(again, 1, copy.Data(), 0, nullptr), QelKvoStreamError);
  EXPECT_EQ(copy.Container().GetObjectCount(), 5u);
}

// Measures how many bytes objects take in a stream. One point takes 68 bytes; an object named
// twice counts once and a null pointer adds nothing, so only a second point leads to 136.
TEST_F(QelKvoStreamKvoImplTest, MeasuresObjects) {
  QelStreamTestModel model;
  QelIKvoObject* const first = model.CreatePoint(1, 2, 3).GetInterface();
  QelIKvoObject* const second = model.CreatePoint(1, 2, 3).GetInterface();
  for (const auto& [objects, length] : {std::pair(std::vector{first}, 68u),
                                        {{first, first}, 68},
                                        {{first, second}, 136},
                                        {{first, nullptr}, 68}}) {
    QelKvoStream stream(65536, 11, 1);
    EngineOf(stream).WriteGeometryY8(objects.data(), static_cast<int>(objects.size()), "Size", 999);
    // The 8 bytes come on top once for each call, however many objects there are.
    EXPECT_EQ(stream.GetLength(), length + 8);
  }
  QelKvoStream values(0, 11, 1);
  values.GetImpl()->WriteDouble(1.0, "");
  values.GetImpl()->WriteDouble(2.0, "");
  // Plain values count with their own size, here 2 * 8 bytes, without a header or a record around
  // them.
  EXPECT_EQ(values.GetLength(), 16u);
}

TEST_F(QelKvoStreamKvoImplTest, TakesImagesOneAfterTheOtherFromAStream) {
  QelStreamTestModel one, two;
  one.CreatePoint(1, 0, 0);
  two.CreatePoint(2, 0, 0);
  std::stringstream text;
  for (QelStreamTestModel* const model : {&one, &two}) {
    // Each image has its own QelKvoStream, while the text stream goes on behind the image before
    // it.
    QelKvoStream out(text, 0, 0);
    EngineOf(out).Serialize_AllContents(out, model->Data(), 999, nullptr);
  }
  for (const double x : {1.0, 2.0}) {
    QelStreamTestModel copy;
    // A reader may take only the bytes of its own image. If it took more, the second round would
    // not find the beginning of the next one.
    QelKvoStream in(text);
    EngineOf(in).Unserialize_KvoGeom(in, 2, copy.Data(), 0, nullptr);
    EXPECT_EQ(copy.Find<QelTestPointKvo>(1).point.GetX(), x);
  }
  // The text stream refuses to write from here on, and the save has to report this as an exception
  // and not lose the image silently.
  text.setstate(std::ios::badbit);
  QelKvoStream out(text, 0, 0);
  EXPECT_THROW(EngineOf(out).Serialize_AllContents(out, one.Data(), 999, nullptr), QelKvoStreamError);
}

// A protected object is not needed, but it must still be found when the persistent objects are
// collected. The call is made on the keeper alone, so the mark on kept can only have come through
// the late link.
TEST_F(QelKvoStreamKvoImplTest, MarksWhatIsLinkedLate) {
  QelStreamTestModel model;
  auto& kept = model.CreateUser({});
  auto& keeper = model.CreateUser({});
  keeper.Protect(kept.GetInterface());
  QelKvoStream context;
  keeper.ComputePersistentObjectsForStream(context, 0);
  EXPECT_TRUE(kept.IsPersistenceMarked());
}

}  // namespace
