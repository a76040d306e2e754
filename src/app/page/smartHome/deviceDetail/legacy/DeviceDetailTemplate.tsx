export { DeviceDetailTemplatePage as default } from '@/page/smartHome/olderDeviceTemplate/pages';
