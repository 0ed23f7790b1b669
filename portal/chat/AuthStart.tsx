export { ChatPage as AuthStart } from './ChatPage.tsx'
