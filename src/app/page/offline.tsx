export { OfflinePage as default } from '@/page/offline/OfflinePage';
