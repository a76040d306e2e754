export { AddDevicePage as default } from '@/page/cameras/AddDevicePage';
