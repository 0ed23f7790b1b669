import { accountCalls } from './accounts.ts'
import { boardCalls } from './board.ts'
import { channelCalls } from './channels.ts'
import { conversationCalls } from './conversations.ts'
import { crmCalls } from './crm.ts'
import { dataObjectCalls } from './dataObjects.ts'
import { documentCalls } from './documents.ts'
import { knowledgeCalls } from './knowledge.ts'
import { linkedServiceCalls } from './linkedServices.ts'
import { organizationCalls } from './organizations.ts'
import { outgoingMailCalls } from './outgoingMail.ts'
import { personalFinanceCalls } from './personalFinance.ts'
import { platformCalls } from './platforms.ts'
import { reconciliationCalls } from './reconciliation.ts'
import { sessionCalls } from './session.ts'
import { systemCalls } from './system.ts'
import { workspaceCalls } from './workspaces.ts'

/** One method for each endpoint of the server. Each group of methods has its own file, next to its record types. */
export const apiClient = {
  ...sessionCalls,
  ...accountCalls,
  ...organizationCalls,
  ...systemCalls,
  ...conversationCalls,
  ...knowledgeCalls,
  ...boardCalls,
  ...dataObjectCalls,
  ...platformCalls,
  ...linkedServiceCalls,
  ...documentCalls,
  ...channelCalls,
  ...outgoingMailCalls,
  ...reconciliationCalls,
  ...workspaceCalls,
  ...crmCalls,
  ...personalFinanceCalls,
}
