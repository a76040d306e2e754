export { AddScheduledChargingPage as default } from '@/page/charger/schedules/AddScheduledChargingPage';
