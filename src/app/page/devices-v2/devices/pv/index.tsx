export { PvScreen as default } from '@/page/energyDevice/PvScreen';
