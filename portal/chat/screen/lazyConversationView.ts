import { lazyComponent } from '#kit/loading/lazyComponent.tsx'

/** Loaded separately, so that the turns and all cards are not part of the first download. */
export const ConversationView = lazyComponent(() => import('./ConversationView.tsx'), 'ConversationView')

if (location.pathname.startsWith('/c/')) void ConversationView.preload()
