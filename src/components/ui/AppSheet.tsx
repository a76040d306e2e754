import {
  BottomSheetBackdrop,
  BottomSheetFlatList,
  BottomSheetModal,
  BottomSheetScrollView,
  BottomSheetView,
  type BottomSheetBackdropProps,
  type BottomSheetBackgroundProps,
} from '@gorhom/bottom-sheet';
import { createContext, useCallback, useContext, useEffect, useLayoutEffect, useMemo, useRef, useState, type ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { useWindowDimensions, View, type ViewProps } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { onBackKey } from '@/platform/backKey';
import { closedSheet, getSnapHeights, HANDLE_HEIGHT, stepSheet, type SheetEvent, type SnapPoint } from './sheetPhase';

const SURFACE = '#1b2430';

type Props = {
  open: boolean;
  /** Called with false once the sheet has closed, whatever closed it. */
  onOpenChange?: (open: boolean) => void;
  /** Percentages of the screen, or pixels with `snapPointsMode` "constant"; none: as tall as the content. */
  snapPoints?: readonly SnapPoint[];
  snapPointsMode?: 'fit' | 'percent' | 'constant';
  disableDrag?: boolean;
  dismissOnSnapToBottom?: boolean;
  moveOnKeyboardChange?: boolean;
  /** The sheet is fully gone: the moment to open another screen. */
  onAfterDismiss?: () => void;
  modal?: boolean;
  children: ReactNode;
};

const SheetRoom = createContext<{ maxHeight?: number; report: (height: number) => void }>({ report: () => {} });

function Backdrop(props: BottomSheetBackdropProps) {
  const { t } = useTranslation();
  const name = t('common.close');
  return (
    <BottomSheetBackdrop
      {...props}
      appearsOnIndex={0}
      disappearsOnIndex={-1}
      opacity={0.6}
      pressBehavior="close"
      accessibilityLabel={name}
      accessibilityHint={name}
    />
  );
}

function Background({ style }: BottomSheetBackgroundProps) {
  return <View aria-hidden style={[style, { borderRadius: 16, backgroundColor: SURFACE }]} />;
}

function Handle() {
  return (
    <View aria-hidden style={{ height: HANDLE_HEIGHT, alignItems: 'center', justifyContent: 'center' }}>
      <View style={{ width: 36, height: 4, borderRadius: 2, backgroundColor: 'rgba(255,255,255,0.3)' }} />
    </View>
  );
}

/** The bottom sheet behind every picker, filter and action list. */
export function AppSheet({
  open,
  onOpenChange,
  snapPoints = [],
  snapPointsMode,
  disableDrag = false,
  dismissOnSnapToBottom = true,
  moveOnKeyboardChange = false,
  onAfterDismiss,
  children,
}: Props) {
  const modal = useRef<BottomSheetModal>(null);
  const { top } = useSafeAreaInsets();
  const { height } = useWindowDimensions();
  const maxHeight = Math.max(25, height - top);
  const [contentHeight, setContentHeight] = useState(0);

  const state = useRef(closedSheet);
  const isMounted = useRef(true);
  const latest = useRef({ open, onOpenChange, onAfterDismiss });
  useLayoutEffect(() => {
    latest.current = { open, onOpenChange, onAfterDismiss };
  });

  const handle = useCallback((event: SheetEvent) => {
    if (!isMounted.current) return;
    const [next, action] = stepSheet(state.current, event);
    state.current = next;
    if (action === 'present') modal.current?.present();
    if (action === 'dismiss') modal.current?.dismiss();
    if (action === 'report') {
      latest.current.onOpenChange?.(false);
      latest.current.onAfterDismiss?.();
    }
  }, []);

  useEffect(() => {
    isMounted.current = true;
    return () => {
      isMounted.current = false;
    };
  }, []);
  useEffect(() => handle({ type: 'wish', open }), [handle, open]);
  useEffect(() => (open ? onBackKey(() => modal.current?.dismiss()) : undefined), [open]);

  const isFitted = snapPoints.length === 0 || snapPointsMode === 'fit';
  const pointsKey = snapPoints.join(' ');
  const heights = useMemo(
    () => (isFitted ? undefined : getSnapHeights(snapPoints, snapPointsMode, contentHeight, maxHeight)),
    // The caller's list is new on every render; its values are what counts.
    // eslint-disable-next-line react-hooks/exhaustive-deps
    [isFitted, pointsKey, snapPointsMode, contentHeight, maxHeight],
  );

  const room = useMemo(() => ({ maxHeight: maxHeight - HANDLE_HEIGHT, report: setContentHeight }), [maxHeight]);

  return (
    <BottomSheetModal
      ref={modal}
      snapPoints={heights}
      enableDynamicSizing={isFitted}
      maxDynamicContentSize={maxHeight}
      topInset={top}
      enableContentPanningGesture={!disableDrag}
      enableHandlePanningGesture={!disableDrag}
      enablePanDownToClose={!disableDrag && dismissOnSnapToBottom}
      keyboardBehavior={moveOnKeyboardChange ? 'interactive' : 'extend'}
      keyboardBlurBehavior="restore"
      backdropComponent={Backdrop}
      backgroundComponent={Background}
      handleComponent={Handle}
      // The sheet's parts speak for themselves; as one element they could not be reached.
      accessible={false}
      accessibilityRole={null}
      accessibilityLabel={null}
      onChange={(index) => index >= 0 && handle({ type: 'rested', open: latest.current.open })}
      onAnimate={(_from, to) => to === -1 && handle({ type: 'leaving' })}
      onDismiss={() => handle({ type: 'gone', open: latest.current.open })}
    >
      <SheetRoom.Provider value={room}>{children}</SheetRoom.Provider>
    </BottomSheetModal>
  );
}

/** The sheet's content box; a scroll view in it scrolls once the screen is full. */
function Frame({ style, children, ...view }: ViewProps) {
  const { bottom } = useSafeAreaInsets();
  const { maxHeight, report } = useContext(SheetRoom);
  return (
    <BottomSheetView>
      <View
        {...view}
        onLayout={({ nativeEvent }) => report(Math.ceil(nativeEvent.layout.height))}
        style={[{ padding: 16, maxHeight }, style, { paddingBottom: Math.max(bottom, 12), backgroundColor: SURFACE }]}
      >
        {children}
      </View>
    </BottomSheetView>
  );
}

/** The backdrop is the sheet's own; kept so that sheets read like the kit's. */
function Overlay(_props: object) {
  return null;
}

AppSheet.Frame = Frame;
AppSheet.Overlay = Overlay;
AppSheet.ScrollView = BottomSheetScrollView;
AppSheet.FlatList = BottomSheetFlatList;
