#pragma once

// How an object stands in its factory. In an explicit factory the explicit objects are what the user asked
// for; the ordinary ones are helpers that live for them. In an ordinary factory all objects are ordinary.
enum QelKvoMode : int { QelKvoOrdinary = 7, QelKvoExplicit = 8 };

// Which links of an object are asked for; the values add up.
enum QelKvoLinkType : int { QelKvoOwnLinks = 16, QelKvoAttributeLinks = 32, QelKvoAllLinks = 48 };
