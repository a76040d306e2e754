export { BatteryScreen as default } from '@/page/energyDevice/BatteryScreen';
