export { FullscreenPage as default } from '@/page/fullscreen/FullscreenPage';
