export { MessageCenterPage as default } from '@/page/messages/MessageCenterPage';
