{
    // Sun, sky light and shadow. With USE_CLOTH_COLOR the picture is a kit's mask: its red, green and blue say which of
    // the kit's seven colours a place has (black the first, red, green, blue, yellow, magenta and cyan the others),
    // white is left as it is, and the opacity shades the cloth.
    "properties": {
        "_Albedo": "white", "_AlbedoColor": [1, 1, 1, 1], "_Normalmap": "none",
        "_MainTex": "none", "_Color": [1, 1, 1, 1],              // the same, as plainer models call them
        // What is printed on a shirt. Numbers and emblems may be there a second time: scale and offset, or nothing.
        "_NumberTex": "none", "_NumberUpColor": [1, 1, 1, 1], "_NumberDown": [0, 0, 0, 0], "_NumberDownColor": [1, 1, 1, 1],
        "_NameTex": "none",                                      // in the number's colour
        "_TeamEmblemTex": "none", "_TeamEmblemDown": [0, 0, 0, 0], "_TeamSponsor": "none", "_SponsorColor": [1, 1, 1, 1],
        // How a surface feels: green says how smooth it is, blue how much sky reaches it.
        "_MixMap": "none",
        // Light that was computed ahead, by the second set of places: scale and offset in its picture.
        "_LightMap": "none", "_LightMapPlace": [1, 1, 0, 0]
    },
    // With CUTOUT, nothing is drawn where the picture is clear, nor beside it.
    "keywords": ["USE_CLOTH_COLOR", "CUTOUT", "_MainTex", "_Normalmap", "_MixMap", "_LightMap", "_NumberTex", "_NameTex", "_TeamEmblemTex", "_TeamSponsor"],
    // Who wants quick pictures rather than fine ones gets the first: without relief, gloss and the sky's light around edges.
    "passes": [{ "detail": 100, "define": "PLAIN" }, { "detail": 200 }]
}
uniform sampler2D _Albedo, _MainTex, _Normalmap, _MixMap, _LightMap, _NumberTex, _NameTex, _TeamEmblemTex, _TeamSponsor;
uniform vec4 _Albedo_ST, _MainTex_ST, _AlbedoColor, _Color, _clothColors[7];
uniform vec4 _NumberTex_ST, _NumberDown, _NumberUpColor, _NumberDownColor, _NameTex_ST;
uniform vec4 _TeamEmblemTex_ST, _TeamEmblemDown, _TeamSponsor_ST, _SponsorColor;
varying vec4 tint;
varying vec3 world, facing, inShadowMap;
varying vec2 at;
#ifdef HAS_Normalmap
varying vec4 along;
#endif
#ifdef HAS_LightMap
uniform vec4 _LightMapPlace;
varying vec2 lit;
#endif

#ifdef VERTEX
void main() {
    world = worldPosition();
    facing = worldNormal();
    inShadowMap = shadowPlace(world, facing);
    tint = colour * _AlbedoColor * _Color;
#ifdef HAS_MainTex
    at = uv * _MainTex_ST.xy + _MainTex_ST.zw;
#else
    at = uv * _Albedo_ST.xy + _Albedo_ST.zw;
#endif
#ifdef HAS_Normalmap
    along = vec4(normalize(worldDirection(tangent.xyz)), tangent.w);
#endif
#ifdef HAS_LightMap
    lit = uv2 * _LightMapPlace.xy + _LightMapPlace.zw;
#endif
    gl_Position = clip(world);
}
#else
out vec4 result;

#ifdef USE_CLOTH_COLOR
vec3 cloth(vec4 mask) {
    vec3 none = mix(_clothColors[0].rgb, _clothColors[1].rgb, mask.r);
    vec3 green = mix(_clothColors[2].rgb, _clothColors[4].rgb, mask.r);
    vec3 blue = mix(_clothColors[3].rgb, _clothColors[5].rgb, mask.r);
    vec3 both = mix(_clothColors[6].rgb, vec3(1), mask.r);
    return mix(mix(none, green, mask.g), mix(blue, both, mask.g), mask.b) * mask.a;
}
#endif

vec4 printed(sampler2D picture, vec4 place) {
    vec2 inside = at * place.xy + place.zw;
    vec2 isIn = step(abs(inside - 0.5), vec2(0.5)) * step(0.001, place.x);
    return texture(picture, inside) * isIn.x * isIn.y;
}

void main() {
#ifdef HAS_MainTex
    vec4 surface = texture(_MainTex, at);
#else
    vec4 surface = texture(_Albedo, at);
#endif
#ifdef CUTOUT
    if (surface.a < 0.5 || any(greaterThan(abs(at - 0.5), vec2(0.5)))) discard;
#endif
#ifdef USE_CLOTH_COLOR
    surface = vec4(cloth(surface), 1);
#endif
#ifdef HAS_TeamSponsor
    surface.rgb = mix(surface.rgb, _SponsorColor.rgb, printed(_TeamSponsor, _TeamSponsor_ST).a);
#endif
#ifdef HAS_TeamEmblemTex
    vec4 emblem = printed(_TeamEmblemTex, _TeamEmblemTex_ST) + printed(_TeamEmblemTex, _TeamEmblemDown);
    surface.rgb = mix(surface.rgb, emblem.rgb, emblem.a);
#endif
#ifdef HAS_NumberTex
    surface.rgb = mix(surface.rgb, _NumberUpColor.rgb, printed(_NumberTex, _NumberTex_ST).a);
    surface.rgb = mix(surface.rgb, _NumberDownColor.rgb, printed(_NumberTex, _NumberDown).a);
#endif
#ifdef HAS_NameTex
    surface.rgb = mix(surface.rgb, _NumberUpColor.rgb, printed(_NameTex, _NameTex_ST).a);
#endif
    surface *= tint;
    vec3 n = normalize(gl_FrontFacing ? facing : -facing);
#if defined(HAS_Normalmap) && !defined(PLAIN)
    vec3 bump = texture(_Normalmap, at).xyz * 2.0 - 1.0;
    n = normalize(along.xyz * bump.x + cross(n, along.xyz) * along.w * bump.y + n * bump.z);
#endif
    // Light bends a little around the edge of the shade, the sky fills it from above, the grass from below.
    float sun = smoothstep(-0.15, 1.0, dot(n, towardsLight.xyz)) * sunlight(inShadowMap);
    vec3 fill = ambient.rgb * mix(vec3(0.75, 0.85, 0.6), vec3(1.1), n.y * 0.5 + 0.5);
    vec3 shine = vec3(0);
#ifndef PLAIN
    float rim = pow(1.0 - clamp(dot(n, normalize(eye.xyz - world)), 0.0, 1.0), 3.0) * (0.5 + 0.5 * n.y);
    shine = ambient.rgb * rim * 0.25;
#ifdef HAS_MixMap
    vec3 feel = texture(_MixMap, at).rgb;
    fill *= feel.b;
    vec3 between = normalize(towardsLight.xyz + normalize(eye.xyz - world));
    shine += lightColour.rgb * sun * feel.g * 0.6 * pow(clamp(dot(n, between), 0.0, 1.0), 4.0 + 60.0 * feel.g * feel.g);
#endif
#endif
#ifdef HAS_LightMap
    surface.rgb *= texture(_LightMap, lit).rgb;
#endif
    result = vec4(surface.rgb * (fill + lightColour.rgb * sun) + shine, 1);
}
#endif
