export { RegisterPage as default } from '@/page/auth/register/RegisterPage';
