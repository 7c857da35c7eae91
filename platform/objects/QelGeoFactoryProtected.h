#pragma once

#include <memory>
#include <new>
#include <utility>

#include "platform/framework/QelBaseUnknown.h"
#include "platform/framework/QelLists.h"
#include "platform/framework/QelReport.h"
#include "platform/mathematics/QelMathConstants.h"
#include "platform/objects/QelKvoMode.h"
#include "platform/objects/QelOngoingWork.h"
#include "platform/objects/QelRootContainerKvo.h"

class QelCircularSweep;
class QelContactCurve;
class QelCrvLimits;
class QelCurve;
class QelDirectionalSurface;
class QelGenericFillet;
class QelGenericRuledSurface;
class QelGeometry;
class QelKnotVector;
class QelLinearTransfoSurface;
class QelMathBox2D;
class QelMathNonLinearTransformation;
class QelMathNonLinearTransformation2D;
class QelMathPoint;
class QelMathSetOfPointsND;
class QelMathSetOfPointsNDWithVectors;
class QelMathTransformation;
class QelNonLinearTransfoPCurve;
class QelNonLinearTransfoSurface;
class QelNurbsSurface;
class QelPCurve;
class QelPLine;
class QelPNurbs;
class QelProcCurve;
class QelProcCurveDef;
class QelProcOffsetSurface;
class QelProcSurface;
class QelProcSurfaceDef;
class QelSpecSurface;
class QelSpecSurfaceDef;
class QelSurface;
class QelSurLimits;
class QelSurParam;
class QelSweepSegmentSurface;
class QelSweepSegmentSurfaceCreationData;
class QelSweepSurface;
enum QelParameterizationOption : int;

// The factory as the library's own code sees it. It makes objects in a root container, which it creates on
// first use.
//
// As an extension of a root container it answers the operations of the container's interface, a
// QelGeoFactory.
class QEL_EXPORT QelGeoFactoryProtected : public QelBaseUnknown {
 public:
  explicit QelGeoFactoryProtected(QelKvoMode mode = QelKvoOrdinary);
  ~QelGeoFactoryProtected() override;

  // Makes the extension of every new root container. Null: one that creates nothing.
  using Creator = QelGeoFactoryProtected* (*)();
  static void SetCreator(Creator creator);
  static Creator GetCreator();
  // Null for null and for a closed factory.
  static QelGeoFactoryProtected* GetFactoryProtectedInterface(const QelGeoFactory* factory);

  using QelBaseUnknown::QueryInterface;
  QelResult QueryInterface(const QelIID& id, void** out) override;
  QelBaseUnknown* GetImpl(int which = 0) override;  // the container; 1: this object
  void SetImpl(QelBaseUnknown* container) override;
  void OnInterfaceUnused() noexcept override;

  // The handle of the container that matches the factory's mode, made on first use. The factory closes a
  // container that it made itself.
  QelRootContainerKvo* GetRootContainer();
  void InitRootContainer();
  bool IsExplicit() const { return _isExplicit; }
  // Null until the container exists.
  QelRootContainerKvo* FindRootContainer() const { return _container; }

  [[noreturn]] static void RaiseUnavailableMethod(const char* method);

  // True when the points are farther apart than the resolution.
  bool Compare(const QelMathPoint& first, const QelMathPoint& second);
  double GetIdenticalPointTolerance();
  double GetKvoInternalTol();

  // A copy in this factory.
  QelGeometry* Clone(const QelGeometry* object);

  // An empty object of the same class as another one, inserted.
  QelIKvoObject* CreateEmpty(const QelKvoObject& like);

  // Makes an object of the class Impl: setUp gives it its definition before it's inserted. When anything
  // throws, the container holds what it held before. Helices count their creation as a first change.
  template <class Impl, class SetUp>
  typename Impl::Interface* Create(SetUp&& setUp, bool countsAsChange = false);

  // --- Creation of what only the library's own code makes. The rest is made by QelGeoFactory. Definitions
  // and the transformation of a p-curve are taken over, whether the call succeeds or throws. The bodies stand
  // in the library's QelGeoFactoryKvo*.cpp, in one file for each family.
  QelProcCurve* CreateProcCurve(QelProcCurveDef* definition);
  QelNonLinearTransfoPCurve* CreateNonLinearTransfoPCurve(QelPCurve* source, double shiftU, double shiftV,
                                                          QelMathNonLinearTransformation2D* transformation,
                                                          QelSurface* support);
  QelContactCurve* CreateContactCurve(QelCurve* edgeCurve, QelSurface* surface);
  QelGenericRuledSurface* CreateGenericRuledSurface(const QelMathSetOfPointsND* params,
                                                    const QelMathSetOfPointsND* sections,
                                                    const QelMathSetOfPointsND* d1,
                                                    const QelMathSetOfPointsND* d2, int offsetT1,
                                                    int offsetT2);
  QelGenericFillet* CreateGenericFillet(const QelMathSetOfPointsND* params,
                                        const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
                                        const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter,
                                        int iSectorU, const QelMathBox2D* box = nullptr);
  QelCircularSweep* CreateCircularSweep(const QelMathSetOfPointsNDWithVectors* points, const double* params);
  QelDirectionalSurface* CreateDirectionalSurface(QelPCurve* contact, QelCrvLimits* limits, double angle,
                                                  double length, QelMathSetOfPointsND& map);
  QelSweepSurface* CreateSweepSurface(QelNurbsSurface* surface);
  QelSweepSegmentSurface* CreateSweepSegmentSurface(const QelSweepSegmentSurfaceCreationData* data);
  QelSpecSurface* CreateSpecSurface(QelSpecSurfaceDef* definition);
  QelProcSurface* CreateProcSurface(QelProcSurfaceDef* definition);
  QelProcOffsetSurface* CreateProcOffsetSurface(double offset, QelSurface* reference,
                                                const QelSurLimits& limits);
  QelLinearTransfoSurface* CreateLinearTransfoSurface(QelMathTransformation& transformation,
                                                      QelSurface* surface);
  QelNonLinearTransfoSurface* CreateNonLinearTransfoSurface(QelMathNonLinearTransformation& transformation,
                                                            QelSurface* surface);
  QelNonLinearTransfoSurface* CreateNonLinearTransfoSurface(QelMathNonLinearTransformation& transformation,
                                                            QelSurface* surface, QelSurLimits& limits);

  // As QelGeoFactory.
  QelPLine* CreatePLine(const QelSurParam& start, const QelSurParam& end, QelSurface* support);
  QelPNurbs* CreatePNurbs(QelKnotVector& knots, int isRational, const double* uv, const double* weights,
                          QelSurface* support, QelParameterizationOption option, int check = 1);

 private:
  // Undoes a creation that doesn't get to its end.
  class QEL_EXPORT Guard {
   public:
    Guard(QelKvoContainer& container, QelKvoObject& object) : _container(container), _object(&object) {}
    ~Guard();
    Guard(const Guard&) = delete;
    Guard& operator=(const Guard&) = delete;
    void SetInserted() { _inserted = true; }
    void Release() { _object = nullptr; }

   private:
    QelKvoContainer& _container;
    QelKvoObject* _object;
    bool _inserted = false;
  };
  QelKvoContainer* GetOpenContainer();  // the ordinary handle; null when closed
  void FinishCreation(QelKvoContainer& container, QelKvoObject& object);

  QelRootContainerKvo* _container = nullptr;
  bool _isExplicit;
  std::unique_ptr<QelRootContainerKvo> _own;  // a container that the factory made
};

template <class Impl, class SetUp>
typename Impl::Interface* QelGeoFactoryProtected::Create(SetUp&& setUp, bool countsAsChange) {
  QelKvoContainer* const container = GetOpenContainer();
  Impl* const object = container ? new (std::nothrow) Impl(container) : nullptr;
  if (!object) return QelNoObject();
  container->SetContainerImpl(object);
  Guard guard(*container, *object);
  QelIKvoObject* const itf = object->GetInterface();
  if (!itf) return QelNoObject();
  {
    const QelOngoingWork work;
    std::forward<SetUp>(setUp)(*object);
  }
  if (!container->Add(object, 1)) return nullptr;
  guard.SetInserted();
  if (countsAsChange) object->IsModified();
  FinishCreation(*container, *object);
  guard.Release();
  return static_cast<typename Impl::Interface*>(itf);
}
