#include "fuzz/QelFuzzSeeds.h"

// For a new kind of object add one line to the table: a model with all that its record can hold.

namespace {

void FillPoints(QelStreamTestModel& model) {
  model.CreatePoint(1, 2, 3).Show();
  model.CreatePoint(4, 5, 6).PutColor(1, 2, 3);
}

void FillUsers(QelStreamTestModel& model) {
  auto& point = model.CreatePoint(1, 2, 3);
  auto& user = model.CreateUser({&point}, {1.0, 2.0, 3.0});
  model.CreateUser({&point, &user}).Protect(user.GetInterface());
}

void FillMacroPoints(QelStreamTestModel& model) {
  auto& macro = model.CreateUser<QelTestMacroPointKvo>({&model.CreatePoint(1, 2, 3)});
  auto& other = model.CreateUser<QelTestMacroPointKvo>({&macro});
  macro.Need(other.GetInterface());
}

void FillAttributes(QelStreamTestModel& model) {
  auto& first = model.CreatePoint(1, 2, 3);
  auto& second = model.CreatePoint(4, 5, 6);
  for (const QelKvoAttrId* const id :
       {&QelStreamTestAttribute::GetKnownId(), &QelStreamTestAttribute::GetNeededId(),
        &QelStreamTestAttribute::GetForeignId()}) {
    auto* const attribute = new QelStreamTestAttribute(*id);
    attribute->text = "text";
    attribute->link = first.GetInterface();
    second.PutAttribute(attribute);
    attribute->Release();
  }
}

constexpr QelFuzzSeed kSeeds[] = {
    {"empty", [](QelStreamTestModel&) {}}, {"points", &FillPoints},         {"users", &FillUsers},
    {"macro-points", &FillMacroPoints},    {"attributes", &FillAttributes},
};

}  // namespace

std::span<const QelFuzzSeed> QelGetFuzzSeeds() { return kSeeds; }

void QelDeclareFuzzTypes() {
  QelDeclareStreamTestTypes();
  QelDeclareStreamStandIns();
}
