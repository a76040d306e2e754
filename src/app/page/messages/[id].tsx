export { MessageDetailPage as default } from '@/page/messages/MessageDetailPage';
