export { SceneConfigPage as default } from '@/page/scenes/SceneConfigPage';
