/**
 * Derives the measures of a scene tile from its width alone, so the tile and the skeleton that
 * holds its place get the same height.
 */
export const SCENE_TILE_WIDTH = 124;

/** The measures of a scene's tile, all from its width. */
export function getTileSizes(width: number) {
  const isCompact = width < 112;
  const padding = isCompact ? 8 : 12;
  // A width of 100 gives min(84, 62) = 62; at 60 the minimum of 40 replaces 37.
  const iconBox = isCompact ? Math.min(Math.max(0, width - 2 * padding), Math.max(40, Math.round(width * 0.62))) : 70;
  const badge = Math.min(40, Math.round(width * 0.26));
  return {
    height: Math.max(width + 8, iconBox + 48),
    padding,
    iconBox,
    icon: isCompact ? Math.max(26, Math.round(iconBox * 0.58)) : 34,
    name: !isCompact ? 16 : width < 72 ? 11 : 12,
    badge,
    badgeCorner: Math.round(badge * 0.42),
    check: Math.max(12, Math.round(badge * 0.48)),
  };
}
