export { SmartHomeDevicePage as default } from '@/page/smartHome/device/SmartHomeDevicePage';
