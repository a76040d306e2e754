export { AddDeviceWizard as default } from '@/page/addDevice/AddDeviceWizard';
