export { OperationGuidePage as default } from '@/page/user/service/OperationGuidePage';
