/*
 * Switches a label between two preset colours; text must be set before either call.
 */
#include "ui/widgets/AntiButtonLabel.h"
#include "text/Label.h"

DESCRIBE(AntiButtonLabel, BaseObject, text, (normalColor), (disableColor), Normal, Disable);

void AntiButtonLabel::Normal() { text->color = normalColor; }
void AntiButtonLabel::Disable() { text->color = disableColor; }
