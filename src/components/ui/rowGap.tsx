import { View } from 'react-native';

/** Between the rows of a list. A gap of its content belongs to no row: rows that aren't drawn yet would count as too small, and the list would jump. */
export function rowGap(height: number) {
  return function RowGap() {
    return <View style={{ height }} />;
  };
}
