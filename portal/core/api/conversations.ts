/*
 * Collects the requests for chat conversations and for what surrounds them, such as votes, files,
 * running tasks and approvals. The entries build a URL and hand it to a helper of `call.ts`,
 * mostly with a check for the shape of the reply. Renaming, sharing and deleting also pass
 * `wasApplied`, which fetches the list again to learn whether a write with a lost response took
 * effect. Approvals ask their own record instead.
 */
import type { HistoryPage } from '../chat/historyRecords.ts'
import { del, get, patch, path, post, put, withQuery } from './call.ts'
import type { Id } from './commonRecords.ts'
import type { AnswerVote } from './conversationRecords.ts'
import type { ExportVersion, FileView, WorkspaceItem } from './fileRecords.ts'
import {
  activeRunsResponse,
  activeTasksResponse,
  conversationFilesResponse,
  conversationsResponse,
  recapResponse,
} from './lenientChecks.ts'
import { anyRecord, createdRecord, responseWith } from './responseChecks.ts'
import type { Approval, ApprovalDecision, Task } from './workRecords.ts'

const fetchConversations = () => get(path`/conversations`, conversationsResponse)
/**
 * Fetches the whole list on each call, so the checks below see the server's present state.
 * Undefined means that the list has no such id.
 */
const findConversation = async (id: string) => (await fetchConversations()).find((entry) => entry.id === id)

export const conversationCalls = {
  conversations: fetchConversations,
  /** Another try is always safe: an extra empty conversation does no harm. */
  createConversation: () =>
    post(path`/conversations`, undefined, {
      response: createdRecord<{ id: string }>,
      idempotent: true,
      // The request has no body, so nothing in the list could show which conversation it created.
      // Hence the fixed answer.
      wasApplied: async () => false,
    }),
  history: (id: string, before?: Id | null, signal?: AbortSignal) =>
    get(
      withQuery(path`/conversations/${id}`, { before }, 'truthy'),
      responseWith<HistoryPage>({ messages: 'list' }),
      signal,
    ),
  renameConversation: (id: string, title: string) =>
    patch(
      path`/conversations/${id}`,
      { title },
      { wasApplied: async () => (await findConversation(id))?.title === title },
    ),
  // `compartida` may be absent from the list, and `Boolean` turns that into false. Without it,
  // undefined === false would report a successful unsharing as not done. A conversation that is
  // gone also counts as unshared.
  shareConversation: (id: string, compartida: boolean) =>
    patch(
      path`/conversations/${id}`,
      { compartida },
      { wasApplied: async () => Boolean((await findConversation(id))?.compartida) === compartida },
    ),
  deleteConversation: (id: string) =>
    del(path`/conversations/${id}`, undefined, { wasApplied: async () => !(await findConversation(id)) }),
  forkConversation: (id: string, mensaje: Id) =>
    post(path`/conversations/${id}/fork`, { mensaje }, { response: createdRecord<{ id: string }> }),
  stopConversation: (id: string) => post(path`/conversations/${id}/stop`),
  feedback: async (id: string) =>
    (await get(path`/conversations/${id}/feedback`, responseWith<{ votos: AnswerVote[] }>({ votos: 'rows' }))).votos,
  // Positions count from the end, so a vote fits only the conversation as it stands: one more
  // answer moves each earlier answer one place further.
  setFeedback: (id: string, vote: AnswerVote) => put(path`/conversations/${id}/feedback`, vote),
  recap: (id: string) => get(path`/conversations/${id}/recap`, recapResponse),
  conversationMemory: (id: string) => get(path`/conversations/${id}/memoria`, anyRecord<{ usada?: number | null }>),

  conversationFiles: (id: string) => get(path`/conversations/${id}/archivos`, conversationFilesResponse),
  conversationFileView: (id: string, file: Id) =>
    get(path`/conversations/${id}/archivos/${file}/vista`, responseWith<FileView>({})),
  exportVersions: (id: Id) =>
    get(path`/exports/${id}/versions`, responseWith<{ versiones: ExportVersion[] }>({ versiones: 'rows' })),
  workspaceList: () => get(path`/workspace`, responseWith<{ items: WorkspaceItem[] }>({ items: 'rows' })),
  workspaceFile: (ruta: string) =>
    get(path`/workspace/file?ruta=${ruta}`, responseWith<{ texto?: string; items?: WorkspaceItem[] }>({})),

  activeRuns: () => get(path`/runs/active`, activeRunsResponse),
  tasksActive: () => get(path`/tasks/active`, activeTasksResponse),
  task: (id: string) => get(path`/tasks/${id}`, responseWith<Task>({})),
  approvalState: (id: string) => get(path`/approvals/${id}`, responseWith<Approval>({})),
  // Spreading false adds nothing, so `todas` is sent only when `all` is true.
  decideApproval: (id: string, decision: ApprovalDecision, all = false) =>
    post(
      path`/approvals/${id}`,
      { decision, ...(all && { todas: true }) },
      {
        response: anyRecord<Pick<Approval, 'error'>>,
        idempotent: true,
        // Has no plain "no": a pending approval rejects, which keeps the outcome open instead of
        // inviting a second decision. Otherwise it returns the record itself, which has the
        // `error` field that the response type names.
        async wasApplied() {
          const now = await conversationCalls.approvalState(id)
          // If the approval is still pending, the decision may be lost, or the server may be about to run the approved
          // action, such as a payment.
          return now.estado === 'pendiente' ? Promise.reject(new Error(now.estado)) : now
        },
      },
    ),
}
