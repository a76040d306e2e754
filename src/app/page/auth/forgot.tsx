export { ForgotPasswordPage as default } from '@/page/auth/forgot/ForgotPasswordPage';
