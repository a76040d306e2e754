export { ChargingRecordsPage as default } from '@/page/charger/ChargingRecordsPage';
