export { ScheduledChargingPage as default } from '@/page/charger/schedules/ScheduledChargingPage';
