import { useWindowDimensions } from 'react-native';

/** Letters follow the phone's setting up to here. Beyond, words would break and figures be cut. */
export const MAX_LETTER_SCALE = 1.3;

export const useLetterScale = () => Math.min(useWindowDimensions().fontScale, MAX_LETTER_SCALE);
