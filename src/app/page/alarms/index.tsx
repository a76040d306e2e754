export { AlarmCenterPage as default } from '@/components/alarms/AlarmCenterPage';
