export { InverterScreen as default } from '@/page/energyDevice/InverterScreen';
