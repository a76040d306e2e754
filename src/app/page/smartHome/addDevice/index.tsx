export { AddDevicePage as default } from '@/page/addDevice/AddDevicePage';
