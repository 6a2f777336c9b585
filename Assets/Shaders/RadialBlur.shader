// Draws a picture out from its middle: "_BlurWidth" says how far, "_BlurStrength" how much of that is seen.
lit 0
_BlurStrength 0
_BlurWidth 0
---
vec4 Shade(vec4 pixel) {
    vec2 way = (vec2(0.5) - at.xy) * _BlurWidth;
    vec4 sum = pixel;
    for (int i = 1; i < 10; ++i) sum += texture(own, at.xy + way * float(i) / 9.0);
    return mix(pixel, sum / 10.0, clamp(_BlurStrength, 0.0, 1.0)) * tint;
}
