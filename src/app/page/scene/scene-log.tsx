export { SceneLogPage as default } from '@/page/scenes/SceneLogPage';
