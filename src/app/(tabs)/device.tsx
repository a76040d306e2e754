export { DevicesEntry as default } from '@/page/devices-v2/energyTab/DevicesEntry';
