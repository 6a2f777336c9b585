#include "fishing/rod/FishingLines.h"

DESCRIBE(FishingRealRope, BaseObject, m_SegmentNumber, m_SegmentLength, m_Gravity, m_LoopTimes, rod, hook, originColor, ropeColor);
DESCRIBE(FishingRodLine, BaseObject, rodPoint, hookPoint, point1, point2, originColor);

// ---- not written yet
void FishingRealRope::EnableLine(bool) {}
void FishingRealRope::ResetProperty() {}
void FishingRodLine::EnableLine(bool) {}
