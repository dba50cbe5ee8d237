/*
 * Lists the fields that all drawables share for the class description, and the three shares that
 * an effect is made of.
 */
#include "engine/draw/Drawable.h"

void DescribeRecord(auto& record, Effect& effect) {
    record("grey", effect.grey);
    record("silhouette", effect.silhouette);
    record("additive", effect.additive);
}

void Drawable::Describe(Class<Drawable>& c) {
    c.Field("color", &Drawable::color);
    c.Field("effect", &Drawable::effect);
    c.Field("layer", &Drawable::layer);
    c.Field("order", &Drawable::order);
    c.Field("depth", &Drawable::depth);
}
