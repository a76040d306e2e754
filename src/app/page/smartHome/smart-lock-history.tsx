export { SmartLockHistoryPage as default } from '@/page/lock/SmartLockHistoryPage';
