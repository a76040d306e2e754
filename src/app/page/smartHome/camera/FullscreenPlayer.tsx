export { FullscreenPlayerPage as default } from '@/page/cameras/FullscreenPlayerPage';
