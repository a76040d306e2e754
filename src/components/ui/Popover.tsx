import { useRef, useState, type ReactNode } from 'react';
import { Modal, Pressable, StyleSheet, useWindowDimensions, View, type StyleProp, type ViewStyle } from 'react-native';

type Anchor = { x: number; y: number; width: number; height: number };

type Props = {
  /** Draws what opens the popover; call `open` on press. */
  trigger: (state: { open: () => void; isOpen: boolean }) => ReactNode;
  /** The panel's content; call `close` when something was chosen. */
  children: (close: () => void) => ReactNode;
  panelStyle?: StyleProp<ViewStyle>;
};

const MARGIN = 8;

/** A small panel below its trigger, ending at the trigger's right edge; above it when there is no room below. */
export function Popover({ trigger, children, panelStyle }: Props) {
  const anchorView = useRef<View>(null);
  const [anchor, setAnchor] = useState<Anchor | null>(null);
  const window = useWindowDimensions();
  const open = () => anchorView.current?.measureInWindow((x, y, width, height) => setAnchor({ x, y, width, height }));
  const close = () => setAnchor(null);

  return (
    <View ref={anchorView} collapsable={false}>
      {trigger({ open, isOpen: anchor !== null })}
      {anchor && (
        <Modal transparent visible animationType="fade" statusBarTranslucent onRequestClose={close}>
          <Pressable aria-hidden tabIndex={-1} style={StyleSheet.absoluteFill} onPress={close} />
          <View
            role="menu"
            style={[
              { position: 'absolute', right: Math.max(MARGIN, window.width - anchor.x - anchor.width), maxWidth: window.width - 2 * MARGIN },
              anchor.y > window.height * 0.6 ? { bottom: window.height - anchor.y + 4 } : { top: anchor.y + anchor.height + 4 },
              panelStyle,
            ]}
          >
            {children(close)}
          </View>
        </Modal>
      )}
    </View>
  );
}
