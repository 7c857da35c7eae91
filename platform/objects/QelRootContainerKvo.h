#pragma once

#include <memory>

#include "platform/mathematics/QelResolutionType.h"
#include "platform/objects/QelKvoContainer.h"

class QelGeoFactoryProtected;

// The container of a factory. The two handles of a pair are made together and go together, when the container
// is closed and nobody holds the interface of the one that was asked for any more.
class QEL_EXPORT QelRootContainerKvo : public QelKvoContainer {
 public:
  // Without a partner it makes the pair, with the given scale category.
  QelRootContainerKvo(QelRootContainerKvo* partner, QelKvoMode mode, int scaleCategory);
  ~QelRootContainerKvo() override;

  static const char* ClassName() { return "QelRootContainerKvo"; }
  static const QelMetaClass& MetaObject();
  const QelMetaClass& GetMetaObject() const override;
  QelKvoContainer* GetHandle(QelKvoMode mode) const override;
  // The factory's extension that answers the operations of this handle's interface.
  QelGeoFactoryProtected* GetFactoryExtension() const { return _extension.get(); }

  // Somebody else deletes the pair: it stays when its interface isn't held any more.
  void SetOwned() { _isOwned = true; }

  // --- Attributes of the model: both handles have the same. The handle that was asked for is their owner.
  void PutAttribute(QelKvoStreamAttribute* attribute) override;
  void ReleaseAttribute(QelKvoStreamAttribute* attribute) override;
  void DeleteAllAttribute() override;

  // --- Model values
  double GetModelSize() const;
  double GetInfinite() const;
  double GetUnit() const;
  double GetResolution(QelResolutionType type) const;
  // The unit must be finite and above 0. The other values can only be set while the container is empty:
  // limits and tolerances of existing geometry would no longer fit.
  void SetUnit(double unit);
  void SetModelSize(const double& size);
  // Without a resolution, it becomes a billionth of the size.
  void SetModelSizeAndResolution(double size, unsigned char withResolution, double resolution);
  void SetScaleCategory(int category);
  // 0 equal, 1 the same scale category, 2 not compatible.
  int CompareTolerances(const QelGeoFactory* other, unsigned char flag) const;

  // --- Class facts
  QelGeometricType GetVolatileType() const override { return 0x20000001; }
  bool IsATypeOf(QelGeometricType code) const override { return QelIsTypeOf(0x20000001, code); }
  int GetType() const override { return 1; }
  std::size_t GetStaticMemoryBytes() const override { return sizeof(QelRootContainerKvo); }
  QelKvoObject* NewSameType(QelKvoContainer* container) const override;
  int _IsStreamable(int version, unsigned char& exact) const override;
  // Its record is written and read with the whole container, by the functions below.
  void Stream(QelKvoStream& stream) const override;
  void UnStream(QelListPtrQelIKvoObject& links, QelKvoStream& stream) override;
  static QelIKvoObject* CreationKvo(QelKvoContainer* container);  // the container's own interface
  static void StreamV2R0(QelKvoObject* container, QelKvoStream& stream);
  static void UnStreamV2R0(QelKvoObject* container, QelListPtrQelIKvoObject& links, QelKvoStream& stream);
  static void ConvertToV2R1(QelKvoObject* container);  // there is nothing to correct
  void OnInterfaceUnused() noexcept override;

 protected:
  void ForgetSharedData() override;

 private:
  struct Releaser {
    void operator()(QelGeoFactoryProtected* extension) const;
  };
  void CheckIsEmpty() const;
  void BindFactory();

  QelRootContainerKvo* _partner;
  QelKvoMode _mode;
  bool _isOwned = false;
  // The handle that was asked for owns the pair: it lives as long as its interface is held.
  std::unique_ptr<QelRootSharedDataKvo> _ownedData;
  std::unique_ptr<QelGeoFactoryProtected, Releaser> _extension;
  std::unique_ptr<QelRootContainerKvo> _ownedPartner;
};
