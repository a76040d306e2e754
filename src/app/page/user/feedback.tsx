export { UserFeedbackPage as default } from '@/page/user/feedback/UserFeedbackPage';
