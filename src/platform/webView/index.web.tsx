import { useEffect } from 'react';
import type { WebPageProps } from './types';

/** A frame; browsers tell nothing of a page that failed in it. */
export function WebPage({ address, title, onLoadStart, onLoad }: WebPageProps) {
  // eslint-disable-next-line react-hooks/exhaustive-deps -- one start for each address
  useEffect(() => onLoadStart?.(), [address]);
  return <iframe src={address} title={title} onLoad={onLoad} style={{ flex: 1, width: '100%', border: 0, backgroundColor: '#000' }} />;
}
