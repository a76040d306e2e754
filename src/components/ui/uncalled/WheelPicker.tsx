import { useMemo } from 'react';
import { Wheel, type WheelItem } from '../Wheel';

type WheelPickerProps = { label: string; options: readonly string[]; value: string; onChange: (option: string) => void };

/** The narrow wheel for hours and minutes that stand side by side in a sheet. */
export function WheelPicker({ label, options, value, onChange }: WheelPickerProps) {
  const items = useMemo(() => options.map((option) => ({ value: option, label: option })), [options]);
  return (
    <Wheel
      label={label}
      items={items}
      value={value}
      onChange={onChange}
      rowHeight={30}
      visibleRows={3}
      choosesOnTap
      quietColor="#4E5A6A"
      style={{ width: 60 }}
    />
  );
}

type WheelColumnProps = { label: string; data: readonly WheelItem<number>[]; value: number; flex?: number; onValueChanged: (value: number) => void };

/** One of several wheels that share the width, such as year, month and day. */
export function WheelColumn({ label, data, value, flex = 1, onValueChanged }: WheelColumnProps) {
  return <Wheel label={label} items={data} value={value} onChange={onValueChanged} hasBand style={{ flex }} />;
}
