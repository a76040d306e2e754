export { ChargingPileScreen as default } from '@/page/charger/ChargingPileScreen';
