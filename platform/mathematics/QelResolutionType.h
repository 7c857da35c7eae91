#pragma once

// Which of a container's resolutions is asked for. The library knows one: the length below which two places
// of the model are the same.
enum QelResolutionType : int { QelResolutionLength = 0 };
