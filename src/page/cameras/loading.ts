/** Until the list is there nobody knows what to play: a cover stands in for the player. */
export const shouldBlockCameraPlayer = ({ cameraListLoading }: { cameraListLoading: boolean }) => cameraListLoading;

/** A busy sign lies over the player while its picture is awaited. */
export const shouldShowCameraLoadingOverlay = ({
  initialLoading,
  cameraListLoading,
  hasCameras,
}: {
  initialLoading: boolean;
  cameraListLoading: boolean;
  hasCameras: boolean;
}) => initialLoading || (cameraListLoading && !hasCameras);
