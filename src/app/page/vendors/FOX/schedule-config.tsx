export { FoxScheduleConfigPage as default } from '@/page/strategies/schedule/FoxScheduleConfigPage';
