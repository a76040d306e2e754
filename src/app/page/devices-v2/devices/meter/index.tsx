export { MeterScreen as default } from '@/page/energyDevice/MeterScreen';
