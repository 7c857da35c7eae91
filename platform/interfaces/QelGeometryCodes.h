#pragma once

// The numbers that callers pass to the interfaces and get from them. Where an operation is declared with int,
// the enumerators fit as they are.

// What is known about the parameter of a point.
enum QelSolutionDiagnostic : int {
  QelSolutionNone = 0,
  QelSolutionOne = 1,
  QelSolutionOnSeam = 2,   // on a seam or the end of a period: a second parameter exists
  QelSolutionSingular = 3  // every parameter fits; curves leave the output alone, surfaces fill it
};

// How QelCurve::CreateProjection ended.
enum QelProjectionDiagnostic : int {
  QelProjectionDone = 0,
  QelProjectionNotHandled = 1,
  QelProjectionDegenerateConic = 3,  // the conic's plane is seen from the side
  QelProjectionEndsCoincide = 4
};

// QelEdgeCurve::Compare. Beware: 0 means the same point.
enum QelEdgeCurveDistance : int {
  QelEdgeCurveSame = 0,   // up to rounding
  QelEdgeCurveClose = 1,  // within the resolution
  QelEdgeCurveApart = 2
};

// How two surfaces meet along an edge curve.
enum QelSharpnessContinuity : int { QelSharpnessUnknown = 0, QelSharpnessSharp = 1, QelSharpnessSmooth = 2 };
enum QelSharpnessConvexity : int {
  QelSharpnessConcave = -1,
  QelSharpnessConvexityUnknown = 0,
  QelSharpnessConvex = 1
};

// The sides of an extrapolation; IsExtrapolated answers false for other numbers.
enum QelCurveSide : int { QelCurveStart = 0, QelCurveEnd = 1 };
enum QelSurfaceSide : int {
  QelSurfaceStartU = 0,
  QelSurfaceEndU = 1,
  QelSurfaceStartV = 2,
  QelSurfaceEndV = 3
};

// Continuity of a law. 0 to 3 is the highest derivative that agrees (0: the slopes differ).
enum QelLawContinuity : int { QelLawJump = -1, QelLawNoDiscontinuityKnown = 10 };
// Which arc answers at a constraint.
enum QelLawSide : int { QelLawSideBefore = 0, QelLawSideAfter = 1 };
// Where CreateC2ExtrapolationCompositeLaw extends a law; any other number makes a plain copy.
enum QelLawExtrapolation : int {
  QelLawExtrapolateBoth = 0,
  QelLawExtrapolateStart = 1,
  QelLawExtrapolateEnd = 2
};

// How a fillet was made.
enum QelFilletToolKind : int {
  QelVariableFillet = 0,
  QelConstantFillet = 1,
  QelTriTangentFillet = 2,
  QelBiTangentCircleFillet = 3,
  QelSweepCircle = 4,
  QelHoldCurveCircleFillet = 5,
  QelVariableFilletG1 = 6,
  QelConstantChordalFillet = 7,
  QelVariableChordalFillet = 8,
  QelHoldCurveFillet = 9
};
// The surface that a fillet holds.
enum QelFilletHeldSurface : int {
  QelFilletHoldsGenericFillet = 0,
  QelFilletHoldsCircularSweep = 1,
  QelFilletHoldsCylinder = 2,
  QelFilletHoldsTorus = 3,
  QelFilletHoldsSphere = 4,
  QelFilletHoldsCone = 5
};
// What the caller knows of the sections of a fillet, given to its creation method: which surface it can hold
// depends on it. Bits, but those marked * count only alone.
enum QelFilletConfiguration : int {
  QelFilletRegular = 0x1,         // nothing special
  QelFilletDegenerated1 = 0x2,    // * the first trace stays in a point
  QelFilletDegenerated2 = 0x4,    // the second one does
  QelFilletCircle1 = 0x8,         // accepted, without effect
  QelFilletCircle2 = 0x10,        // the same
  QelFilletBlockedSphere = 0x20,  // * the ball turns in place, and both traces run on it
  QelFilletTriTangent = 0x40,     // * without it, a fillet that touches three supports never holds a sphere
  QelFilletPlaneCylinder = 0x80   // the centre stands once more, as numbers 10 to 12 of each section, from 0
};

// How a chamfer was made: by two lengths (D), or a length and an angle (A), some along a curve that is held.
// Other numbers are kept.
enum QelChamferToolType : int {
  QelChamferD1D2ToolType = 3,
  QelChamferD1A1ToolType = 4,
  QelChamferDA1ToolType = 7,
  QelHoldCurveChamferA1ToolType = 28,
  QelHoldCurveChamferD2ToolType = 29,
  QelChamferApproxD1D2ToolType = 31,
  QelHoldCurveChamferGenericD2ToolType = 32,
  QelHoldCurveChamferApproxD2ToolType = 33
};
// The surface that a chamfer or a swept segment holds.
enum QelRuledHeldSurface : int { QelHoldsGenericRuled = 0, QelHoldsCone = 1, QelHoldsPlane = 2 };
// Which borders CreateBorders makes. Bits.
enum QelBorderMask : int {
  QelBorder1 = 1,
  QelBorder2 = 2,
  QelBorderStartSection = 4,
  QelBorderEndSection = 8
};

// The kind of a draft's creation data; any other number is a simple one.
enum QelDraftDataType : int { QelDraftSimple = 0, QelDraftBothSides = 1, QelDraftNeutralNeutral = 3 };
// The surface that a draft holds.
enum QelDraftType : int { QelDraftPlane = 0, QelDraftCone = 1, QelDraftGenericRuled = 2 };

// The kinds of definitions behind QelProcCurve, QelProcSurface and QelSpecSurface.
enum QelProcCurveKind : int {
  QelProcCurveTabulatedProfileOffset = 1,
  QelProcCurveRevolutionProfileOffset = 2,
  QelProcCurveLinearTransfo = 3
};
enum QelProcSurfaceKind : int { QelProcSurfaceLinear2DKind = 1 };
enum QelSpecSurfaceKind : int { QelSpecSurfaceBissector = 1 };

// What QelGeoFactory::Remove does with the objects that only the removed one used: they stay, or its helpers
// go with it. Helpers are what was made through the implicit factory; what the user asked for stays.
enum QelRemovalPolicy : int { QelRemoveAlone = 0, QelRemoveWithReferences = 1 };
