export { FullscreenPage as default } from '@/page/energy/fullscreen/FullscreenPage';
