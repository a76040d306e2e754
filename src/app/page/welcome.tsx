export { WelcomePage as default } from '@/page/welcome/WelcomePage';
