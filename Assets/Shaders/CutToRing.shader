// Closes the screen around its middle, as "_Value" goes from 0 to 1.
lit 0
_Color #14303c
_Value 0
---
vec4 Shade(vec4 pixel) {
    vec2 way = gl_FragCoord.xy - size * 0.5;
    float left = (1.0 - _Value) * 1.02 * length(size * 0.5);
    float cover = clamp((length(way) - left) * 0.5 + 0.5, 0.0, 1.0) * step(0.001, _Value);
    return vec4(_Color.rgb, 1.0) * cover * tint.a;
}
