export { CameraScreen as default } from '@/page/cameras/CameraScreen';
