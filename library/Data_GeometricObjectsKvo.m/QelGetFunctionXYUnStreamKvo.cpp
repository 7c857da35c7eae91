#include "library/Data_GeometricObjectsKvo.m/QelGetFunctionXYUnStreamKvo.h"

QelFunctionXYUnStream QelGetFunctionXYUnStreamKvo(short type) {
  switch (type) {
    // Each equation comes with its reader: 107 offset surface, 108 generic fillet, 110 cylinder, 111 sphere,
    // 112 torus, 113 cone.
    default:
      return nullptr;
  }
}
