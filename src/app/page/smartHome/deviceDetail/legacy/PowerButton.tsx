export { PowerButtonPage as default } from '@/page/smartHome/olderDeviceTemplate/pages';
