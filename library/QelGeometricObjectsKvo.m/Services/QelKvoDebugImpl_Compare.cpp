// Comparing and showing whole factories.
#include <algorithm>
#include <cmath>
#include <cstdint>
#include <limits>
#include <string>
#include <string_view>
#include <vector>

#include "library/QelGeometricObjectsKvo.m/Comparison/QelCompareGeometryKvo.h"
#include "library/QelGeometricObjectsKvo.m/Services/QelKvoDebugImpl.h"
#include "library/QelGeometricObjectsKvo.m/Services/QelServiceTools.h"
#include "platform/framework/QelError.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelCurve.h"
#include "platform/interfaces/QelNurbsSurface.h"
#include "platform/interfaces/QelPNurbs.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/mathematics/QelMathPoint.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelSurLimits.h"
#include "platform/stream/QelCrc32c.h"
#include "platform/stream/QelKvoStream.h"
#include "platform/stream/QelKvoVersionDefinition.h"

QelCompareGeometry* QelKvoDebugImpl::_CreateCompareGeometry(QelCompareContext* context) {
  return new QelCompareGeometryKvo(context);
}

namespace {

// The record also has what dumps leave out, such as functions and the definitions of procedural objects. The
// objects that it names have the same tags in both factories.
std::uint32_t ChecksumOfRecord(const QelKvoObject& object, int version) {
  // Answers 0 for an object that can't be streamed in this version, so two such objects agree here
  // and differ only by the rest of their dumps.
  unsigned char isExact = 0;
  if (!object._IsStreamable(version, isExact)) return 0;
  QelKvoStream record;
  // The version has to be set before the object streams itself, since it is the one that
  // streamability was asked for.
  record.GetImpl()->SetVersion(version);
  object.Stream(record);
  const std::vector<unsigned char>& bytes = record.GetImpl()->GetBytes();
  std::uint32_t checksum = QelCrc32c(bytes.data(), bytes.size());
  // The links aren't compared by address, which would differ between two factories, but by tag.
  // Each tag continues the checksum of the bytes before it, so the order of the links counts too.
  // A null link enters as tag 0.
  for (const QelIKvoObject* const link : record.GetImpl()->GetLinkedObjects()) {
    const unsigned tag = link ? link->GetTag() : 0;
    checksum = QelCrc32c(&tag, sizeof(tag), checksum);
  }
  return checksum;
}

// Everything that a file would hold of the object, as text. Empty when that can't be told, since something
// that the object needs is gone.
std::string DumpOf(const QelKvoObject& object) {
  // The same version serves the dump and the record, so that both describe the object as one and
  // the same save would.
  const int version = QelKvoStreamVersionOfNKvoSaved();
  QelKvoOutput output(QelKvoOutput::Memory);
  output.SetDedicatedToPersistentData(1);
  output.SetVersionNumber(version);
  try {
    object.Dump(output);
    output << " Checksum of the record : " << ChecksumOfRecord(object, version) << "\n";
  } catch (const QelError&) {
    return {};
  }
  return output.GetText();
}

void TellDifference(unsigned tag, const std::string& first, const std::string& second) {
  // The banner is only for dumps of unequal length. Dumps of equal length with different content
  // get just the tag and both texts.
  if (first.size() != second.size()) {
    constexpr const char* kRule =
        "=========================================================================\n";
    QelPrintFixed(kRule, " ERROR : Dump have different length in the two Factories\n", kRule);
  }
  QelPrintFixed(" Dump Comparison is KO for object which tag is : ", tag, "\n Dump dans la Factory 1\n",
                first, "\n Dump dans la Factory 2\n", second, "\n");
}

void TellMissing(const char* what, unsigned tag) {
  QelPrintFixed("The ", what, " which tag is :", tag, "has no correspondant in second Factory\n");
}

}  // namespace

// Walks the first factory and looks up each object's counterpart by tag. The differences collect
// objects of the second factory, so one that is missing there is reported in the output but can't
// be added to the list.
bool QelKvoDebugImpl::_CompareFactories(QelGeoFactory* first, QelGeoFactory* second,
                                        QelListPtrQelIKvoObject& differences) {
  const QelKvoContainer *const own = QelFindContainer(first), *const others = QelFindContainer(second);
  if (!own || !others) return false;
  // The walk below can't notice objects that only the second factory has; the counts do. With 3
  // objects against the same 3 plus another, the answer is false although no difference is listed.
  bool isSame = own->GetObjectCount() == others->GetObjectCount();
  QelForEachObject(*own, [&](const QelKvoObject& object) {
    const unsigned tag = object.GetTag();
    QelIKvoObject* const other = others->FindObjectFromTag(tag);
    const QelKvoObject* const counterpart = QelKvoObject::GetImplKvo(other);
    if (!counterpart) {
      TellMissing("object", tag);
      isSame = false;
      return;
    }
    // The type names are compared by content, not by pointer. When they differ, the dumps are
    // skipped and the counterpart goes into the list without any text being printed.
    if (std::string_view(object.IsA()) == counterpart->IsA()) {
      const std::string text = DumpOf(object), otherText = DumpOf(*counterpart);
      // Two empty dumps are equal as strings but only mean that neither object could be described,
      // so they count as a difference.
      if (text == otherText && !text.empty()) return;
      TellDifference(tag, text, otherText);
    }
    differences.Append(other);
    isSame = false;
  });
  if (isSame) QelPrintFixed(" Factory 1 and Factory 2 are the same !!!\n");
  return isSame;
}

// --- Approximations

namespace {

// Points with the relative parameters 0 to 1, that two objects can be compared at.
constexpr int kSteps = 20;

// Gives 21 points, both ends included. Each curve is sampled over its own limits: i = 5 is the
// relative parameter 0.25, which is 0.25 on a range of 0 to 1 and 2.5 on a range of 0 to 10.
std::vector<QelMathPoint> SampleAll(const QelCurve& curve) {
  std::vector<QelMathPoint> points;
  const QelCrvLimits range = curve.GetMaxLimits();
  QelCrvParam param;
  for (int i = 0; i <= kSteps; ++i) {
    param.SetParam(static_cast<double>(i) / kSteps, range);
    points.push_back(curve.EvalPoint(param));
  }
  return points;
}

// Gives 21 * 21 = 441 points, with the second parameter running fastest. The number and order
// depend on kSteps alone, which lets two surfaces be matched index by index.
std::vector<QelMathPoint> SampleAll(const QelSurface& surface) {
  std::vector<QelMathPoint> points;
  const QelSurLimits range = surface.GetMaxLimits();
  QelSurParam param;
  for (int i = 0; i <= kSteps; ++i) {
    for (int j = 0; j <= kSteps; ++j) {
      param.SetParam(static_cast<double>(i) / kSteps, static_cast<double>(j) / kSteps, range);
      points.push_back(surface.EvalPoint(param));
    }
  }
  return points;
}

// What can't be evaluated is infinitely far away.
template <class Geometry>
double GetMaxSquareDistance(const Geometry* first, const Geometry* second) {
  if (!first || !second) {
    QelKvonull();
    // The 0 for a null argument doesn't mean that the two are close; callers have to rule out null
    // themselves.
    return 0.0;
  }
  constexpr double kInfinite = std::numeric_limits<double>::infinity();
  double largest = 0.0;
  try {
    const std::vector<QelMathPoint> points = SampleAll(*first), others = SampleAll(*second);
    for (std::size_t i = 0; i < points.size(); ++i) {
      const double distance = points[i].SquareDistanceTo(others[i]);
      // A NaN has to be caught here, because std::max(largest, NaN) would keep the old value and
      // hide it. Once the result is infinite, later points can't lower it.
      largest = std::isnan(distance) ? kInfinite : std::max(largest, distance);
    }
  } catch (const QelError&) {
    return kInfinite;
  }
  return largest;
}

// Whether each object of that kind lies close to the one with its tag in the other factory.
template <class Nurbs, class Family>
bool CompareApproximations(const char* kind, const QelGeoFactory* exact, const QelGeoFactory* approximated,
                           QelListPtrQelIKvoObject& differences) {
  // This is a squared distance, so the tolerance itself is 1e-3. A gap of 0.0005 gives 2.5e-7 and
  // passes; a gap of 0.002 gives 4e-6 and fails.
  constexpr double kGreatestSquareDistance = 1e-6;
  const QelKvoContainer *const own = QelFindContainer(exact), *const others = QelFindContainer(approximated);
  if (!own || !others) return false;
  bool areClose = true;
  // Only objects of the first factory that are of the wanted kind are looked at. Extra objects in
  // the second don't matter, and a first factory without any of that kind gives true.
  QelForEachObject(*own, [&](const QelKvoObject& object) {
    const auto* const nurbs = QelCast<Nurbs>(object.GetInterface());
    if (!nurbs) return;
    const unsigned tag = object.GetTag();
    QelIKvoObject* const other = others->FindObjectFromTag(tag);
    if (!other) {
      TellMissing(kind, tag);
      areClose = false;
      return;
    }
    // A counterpart of another kind skips the measuring and falls through to the list below,
    // without a message about the tolerance.
    if (const auto* const approximation = QelCast<Nurbs>(other)) {
      // Naming Family makes both be measured as plain surfaces or curves, with the same code that
      // the public distance methods use.
      const double distance = GetMaxSquareDistance<Family>(nurbs, approximation);
      if (distance < kGreatestSquareDistance) {
        QelPrintFixed("Le carre de la distance Max entre l'approx et la surface exacte", distance, "\n");
        return;
      }
      QelPrintFixed("The Nurbs which Tag is", tag, "is not approximate into the tolerance\n");
    }
    differences.Append(other);
    areClose = false;
  });
  if (areClose) QelPrintFixed(" All Nurbs In Factory 1 and Factory 2 are in the approximation tolerance \n");
  return areClose;
}

}  // namespace

double QelKvoDebugImpl::_MaxSquareDistanceCrvCrv(const QelCurve* first, const QelCurve* second) {
  return GetMaxSquareDistance(first, second);
}

double QelKvoDebugImpl::_MaxSquareDistanceSurSur(const QelSurface* first, const QelSurface* second) {
  return GetMaxSquareDistance(first, second);
}

bool QelKvoDebugImpl::_CompareExactAndApproxNurbs(QelGeoFactory* exact, QelGeoFactory* approximated,
                                                  QelListPtrQelIKvoObject& differences) {
  return CompareApproximations<QelNurbsSurface, QelSurface>("Nurbs", exact, approximated, differences);
}

bool QelKvoDebugImpl::_CompareExactAndApproxPNurbs(QelGeoFactory* exact, QelGeoFactory* approximated,
                                                   QelListPtrQelIKvoObject& differences) {
  return CompareApproximations<QelPNurbs, QelCurve>("PNurbs", exact, approximated, differences);
}

// --- Showing

void QelKvoDebugImpl::_SynchroShow(QelGeoFactory* factory, const QelListPtrQelIKvoObject& objects) {
  const QelKvoContainer* const container = QelFindContainer(factory);
  if (!container || container->GetObjectCount() == 0) return;
  const std::vector<QelPtr<QelIKvoObject>> all(objects.begin(), objects.end());  // listeners may remove some
  // Everything is hidden first, so that afterwards only the chosen objects are shown. An empty
  // choice hides the whole factory.
  QelForEachObject(*container, [](QelKvoObject& object) {
    if (object.IsShown()) object.NoShow();
  });
  for (const QelPtr<QelIKvoObject>& chosen : all) {
    QelKvoObject* const object = QelKvoObject::GetImplKvo(chosen.Get());
    // Tested only now, after the hiding, since a chosen object may have left the model by then.
    // Such an entry is reported and skipped, and the others are still shown.
    if (!object || !object->IsInserted() || object->HasFlag(QelKvoFlagInterfaceOutOfLine)) {
      QelKvonull(nullptr, 0);
      continue;
    }
    object->SetExplicit();
    object->Show();
  }
}
