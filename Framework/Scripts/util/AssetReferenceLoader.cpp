/*
 * Names the fields of AssetReferenceLoader and its base for DESCRIBE.
 */
#include "util/AssetReferenceLoader.h"

DESCRIBE(AssetReferenceLoader, BaseObject, (assetPath), (fbxRef), (otherRef), (peOffset), (needRecord));
