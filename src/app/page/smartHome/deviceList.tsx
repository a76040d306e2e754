export { SmartHomeDeviceListPage as default } from '@/page/smartHome/list/SmartHomeDeviceListPage';
