import { lazyComponent } from '#kit/loading/lazyComponent.tsx'

/** The turns and every card hang from this view, and so stay out of the first download. */
export const ConversationView = lazyComponent(() => import('./ConversationView.tsx'), 'ConversationView')

if (location.pathname.startsWith('/c/')) void ConversationView.preload()
