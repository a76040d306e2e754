export { EventMessagesPage as default } from '@/page/messages/EventMessagesPage';
