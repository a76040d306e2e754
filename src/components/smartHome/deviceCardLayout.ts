/** Device cards and the tiles beside them line up by these measures. */
export const SMART_HOME_DEVICE_CARD_LAYOUT = {
  width: '47.5%',
  height: 145,
  contentPaddingX: 8,
  contentPaddingTop: 8,
  contentPaddingBottom: 14,
  imageSize: 56,
  titleFontSize: 14,
  titleLineHeight: 18,
  titleMarginTop: 6,
  summaryFontSize: 11,
  summaryLineHeight: 14,
  summaryMarginTop: 5,
  summaryGap: 4,
  summaryItemGap: 3,
  switchButtonSize: 28,
} as const;
