export { SmartLockDetailPage as default } from '@/page/lock/SmartLockDetailPage';
