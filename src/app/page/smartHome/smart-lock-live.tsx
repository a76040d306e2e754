export { SmartLockLivePage as default } from '@/page/lock/SmartLockLivePage';
