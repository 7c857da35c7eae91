#pragma once

#include <array>

#include "library/SurfaceKvo.m/SpecSurfaces/QelRuledBandFit.h"
#include "library/SurfaceKvo.m/SpecSurfaces/QelRuledBandKvo.h"
#include "platform/interfaces/QelChamferSurface.h"
#include "platform/objects/QelKvoClass.h"

struct QelChamferDefinition;

// The surface that cuts the edge between two supports, joining a contact on each. See QelRuledBandKvo.
//
// It knows how it was made: by a kind of tool with two values, lengths or angles, and for some kinds a curve
// that was held, on which the first support ends.
class QEL_EXPORT QelChamferSurfaceKvo final
    : public QelKvoClass<QelChamferSurfaceKvo, QelRuledBandKvo, QelChamferSurface> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelChamferSurfaceKvo", 244};
  using QelKvoClass::QelKvoClass;

  // A QelChamferToolType, though any other number is kept, and its values: lengths (D) and angles in degrees
  // (A), in the order of its name.
  struct Tool {
    int type = 0;
    std::array<double, 2> values{};
    std::array<double, 2> originalValues{};  // of approximated ones: what the user asked for
  };
  // Which way the chamfer lies on each support.
  using Orientations = std::array<int, 2>;

  // --- Set-up
  void Set(const QelChamferDefinition& definition);
  void SetOriginalValues(double first, double second);

  const Tool& GetTool() const { return _tool; }
  int GetOrientation(int side) const { return _orientations[static_cast<std::size_t>(side)]; }
  QelGeometry* GetHoldCurve() const { return GetBandLinks().leader; }

  // --- Links
  void ListLinks(const QelKvoLinkList& list) const override;

  // --- Dump and record
  void Dump(QelKvoOutput& output) const override;
  int _IsStreamable(int version, unsigned char& exact) const override;
  void Exchange(QelKvoStreamImpl& record) override;

 protected:
  void CopyDefinition(const QelSurfaceKvo& source, QelCloneManager& manager) override;
  void MoveDefinition(const QelMathTransformation& motion, QelTransfoManager& manager) override;
  bool CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                         QelCompareResult& result) const override;

 private:
  void DumpTool(QelKvoOutput& output) const;
  void ExchangeTool(QelKvoStreamImpl& record);

  Tool _tool;
  Orientations _orientations{};
};

// What a chamfer is made from. Supports and contacts are all there, or none. A plane can go through the
// middle of the first track instead of its start.
struct QelChamferDefinition {
  QelRuledBandSamples samples;
  bool isPlaneOnMiddle = false;
  QelChamferSurfaceKvo::Tool tool;
  std::array<QelSurface*, 2> supports{};
  QelChamferSurfaceKvo::Orientations orientations{};
  std::array<QelGeometry*, 2> contacts{};
};
