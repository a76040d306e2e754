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

/** Lists of cards keep this distance from the edges of the screen. */
const LIST_PADDING = 16;

/** What a card's texts may take of a screen so wide. */
export const getCardContentWidth = (windowWidth: number) =>
  ((windowWidth - 2 * LIST_PADDING) * parseFloat(SMART_HOME_DEVICE_CARD_LAYOUT.width)) / 100 - 2 * SMART_HOME_DEVICE_CARD_LAYOUT.contentPaddingX;
