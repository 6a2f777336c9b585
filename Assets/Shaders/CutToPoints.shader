// Closes the screen with growing dots that begin at the left, as "_Value" goes from 0 to 1.
lit 0
_Color #14303c
_Value 0
---
vec4 Shade(vec4 pixel) {
    float cell = size.y / 12.0;
    vec2 spot = gl_FragCoord.xy / cell;
    float share = clamp(_Value * 2.0 - floor(spot.x) * cell / size.x, 0.0, 1.0);
    float cover = clamp((share * 0.75 - length(fract(spot) - 0.5)) * cell + 0.5, 0.0, 1.0) * step(0.001, share);
    return vec4(_Color.rgb, 1.0) * cover * tint.a;
}
