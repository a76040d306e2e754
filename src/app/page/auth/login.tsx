export { LoginPage as default } from '@/page/auth/login/LoginPage';
