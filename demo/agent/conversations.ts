import type { Organization, Session } from '../accounts.ts'
import { type Demo, type DemoContext, rejectRequest, statePerOwner } from '../demo.ts'
import { type Conversation, loadHistory } from './conversation.ts'
import { createSampleConversations } from './createSampleConversations.ts'

/** All conversations of an organization, by id. */
export const conversationsOf = statePerOwner((organization: Organization, demo) => {
  const seeded = organization.sample ? createSampleConversations(demo, organization) : []
  return new Map(seeded.map((conversation) => [conversation.id, conversation]))
})

const maySeeConversation = ({ owner, shared, parent }: Conversation, session: Session): boolean =>
  parent ? maySeeConversation(parent, session) : shared || owner === session.user

/**
 * Returns the user's own and the shared conversations, newest first. Call `loadHistory` before reading the messages of
 * one of them.
 */
export function visibleConversations(demo: Demo, session: Session): Conversation[] {
  return [...conversationsOf(session.organization, demo).values()]
    .filter((conversation) => !conversation.parent && maySeeConversation(conversation, session))
    .reverse()
    .sort((a, b) => b.createdAt - a.createdAt)
}

/** Returns the conversation with the route's `:id`, or responds with 404 if the user may not see it. */
export function findRequestedConversation(demo: Demo, c: DemoContext): Conversation {
  const { session } = c.var
  const conversation = conversationsOf(session.organization, demo).get(c.req.param('id') ?? '')
  return conversation && maySeeConversation(conversation, session)
    ? loadHistory(conversation)
    : rejectRequest(404, 'No encontramos esta conversación.')
}

export function addConversation(demo: Demo, { organization }: Session, conversation: Conversation): Conversation {
  conversationsOf(organization, demo).set(conversation.id, conversation)
  return conversation
}
