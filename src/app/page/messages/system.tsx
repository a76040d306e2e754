export { SystemMessagesPage as default } from '@/page/messages/SystemMessagesPage';
