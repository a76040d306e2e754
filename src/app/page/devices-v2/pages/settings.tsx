export { DeviceSettingsScreen as default } from '@/page/energyDevice/settings/DeviceSettingsScreen';
