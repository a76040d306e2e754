export { ZigbeeDeviceInfoPage as default } from '@/page/smartHome/gateway/ZigbeeDeviceInfoPage';
