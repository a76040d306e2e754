export { CommunicationRodScreen as default } from '@/page/energyDevice/CommunicationRodScreen';
