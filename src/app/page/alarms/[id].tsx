export { AlarmDetailPage as default } from '@/page/alarms/AlarmDetailPage';
