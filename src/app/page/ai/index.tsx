export { AiAssistantPage as default } from '@/page/assistant/AiAssistantPage';
