// Crumbles away where "_FadeTex" is darkest first, as "_FadeAmount" goes from 0 to 1.
lit 1
_Color #ffffff
_FadeAmount 0
_FadeTex texture
---
vec4 Shade(vec4 pixel) {
    float grain = texture(_FadeTex, at.xy * 6.0).r;
    float left = (grain * 0.8 + 0.1 - _FadeAmount * 1.2 + 0.1) * 12.0;
    vec4 seen = pixel * tint * clamp(left, 0.0, 1.0);
    vec3 ember = vec3(1.0, 0.85, 0.6) * seen.a;
    seen.rgb = mix(seen.rgb, ember, clamp(1.5 - left, 0.0, 1.0) * step(0.01, _FadeAmount));
    return seen;
}
