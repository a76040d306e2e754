export { HistoryCardPage as default } from '@/page/smartHome/olderDeviceTemplate/pages';
