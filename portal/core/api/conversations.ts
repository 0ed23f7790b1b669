import type { HistoryPage } from '../chat/historyRecords.ts'
import { anyRecord, madeRecord, replyWith } from './answers.ts'
import { del, get, patch, path, post, put, withQuery } from './call.ts'
import type { Id } from './commonRecords.ts'
import type { AnswerVote } from './conversationRecords.ts'
import type { ExportVersion, FileView, WorkspaceItem } from './fileRecords.ts'
import { activeRuns, activeTasks, files, recapIn, summaries } from './frameLists.ts'
import type { Approval, ApprovalDecision, Task } from './workRecords.ts'

const conversations = () => get(path`/conversations`, summaries)
const findConversation = async (id: string) => (await conversations()).find((entry) => entry.id === id)

export const conversationCalls = {
  conversations,
  /** An empty conversation too many holds nothing, so another try is always right. */
  createConversation: () =>
    post(path`/conversations`, undefined, { answer: madeRecord<{ id: string }>, seen: async () => false }),
  history: (id: string, before?: Id | null, signal?: AbortSignal) =>
    get(
      withQuery(path`/conversations/${id}`, { before }, 'truthy'),
      replyWith<HistoryPage>({ messages: 'list' }),
      signal,
    ),
  renameConversation: (id: string, title: string) =>
    patch(path`/conversations/${id}`, { title }, { seen: async () => (await findConversation(id))?.title === title }),
  shareConversation: (id: string, compartida: boolean) =>
    patch(
      path`/conversations/${id}`,
      { compartida },
      { seen: async () => Boolean((await findConversation(id))?.compartida) === compartida },
    ),
  deleteConversation: (id: string) =>
    del(path`/conversations/${id}`, undefined, { seen: async () => !(await findConversation(id)) }),
  forkConversation: (id: string, mensaje: Id) =>
    post(path`/conversations/${id}/fork`, { mensaje }, { answer: madeRecord<{ id: string }> }),
  stopConversation: (id: string) => post(path`/conversations/${id}/stop`),
  feedback: async (id: string) =>
    (await get(path`/conversations/${id}/feedback`, replyWith<{ votos: AnswerVote[] }>({ votos: 'rows' }))).votos,
  setFeedback: (id: string, vote: AnswerVote) => put(path`/conversations/${id}/feedback`, vote),
  recap: (id: string) => get(path`/conversations/${id}/recap`, recapIn),
  conversationMemory: (id: string) => get(path`/conversations/${id}/memoria`, anyRecord<{ usada?: number | null }>),

  conversationFiles: (id: string) => get(path`/conversations/${id}/archivos`, files),
  conversationFileView: (id: string, file: Id) =>
    get(path`/conversations/${id}/archivos/${file}/vista`, replyWith<FileView>({})),
  exportVersions: (id: Id) =>
    get(path`/exports/${id}/versions`, replyWith<{ versiones: ExportVersion[] }>({ versiones: 'rows' })),
  workspaceList: () => get(path`/workspace`, replyWith<{ items: WorkspaceItem[] }>({ items: 'rows' })),
  workspaceFile: (ruta: string) =>
    get(path`/workspace/file?ruta=${ruta}`, replyWith<{ texto?: string; items?: WorkspaceItem[] }>({})),

  activeRuns: () => get(path`/runs/active`, activeRuns),
  tasksActive: () => get(path`/tasks/active`, activeTasks),
  task: (id: string) => get(path`/tasks/${id}`, replyWith<Task>({})),
  approvalState: (id: string) => get(path`/approvals/${id}`, replyWith<Approval>({})),
  decideApproval: (id: string, decision: ApprovalDecision, all = false) =>
    post(
      path`/approvals/${id}`,
      { decision, ...(all && { todas: true }) },
      {
        answer: anyRecord<Pick<Approval, 'error'>>,
        keyed: true,
        async seen() {
          const now = await conversationCalls.approvalState(id)
          // Its decision may still be on the way, and with it a payment.
          return now.estado === 'pendiente' ? Promise.reject(new Error(now.estado)) : now
        },
      },
    ),
}
