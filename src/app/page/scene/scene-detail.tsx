export { SceneDetailPage as default } from '@/page/scenes/SceneDetailPage';
