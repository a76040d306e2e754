export { HyxWeeklyPage as default } from '@/page/strategies/schedule/HyxWeeklyPage';
