export { SceneSelectPage as default } from '@/page/scenes/SceneSelectPage';
