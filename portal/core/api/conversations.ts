import { asRecord, asText } from '#base/values.ts'
import type { HistoryPage } from '../chat/historyRecords.ts'
import { replyWith } from './answers.ts'
import { del, get, patch, path, post, put, withQuery } from './call.ts'
import { checkConversations, checkFiles, checkTasks, listIn } from './checkFrameLists.ts'
import type { Id } from './commonRecords.ts'
import type { AnswerVote } from './conversationRecords.ts'
import type { ExportVersion, FileView, WorkspaceItem } from './fileRecords.ts'
import type { Approval, ApprovalDecision, Task } from './workRecords.ts'

const conversations = () => get(path`/conversations`).then(checkConversations)
const withId = replyWith<{ id: string }>({ id: 'text' })
const findConversation = async (id: string) => (await conversations()).find((entry) => entry.id === id)

export const conversationCalls = {
  conversations,
  /** An empty conversation too many holds nothing, so another try is always right. */
  createConversation: () =>
    post<{ id: string }>(path`/conversations`, undefined, { answer: withId, seen: async () => false }),
  history: (id: string, before?: Id | null, signal?: AbortSignal) =>
    get<HistoryPage>(withQuery(path`/conversations/${id}`, { before }, 'truthy'), signal),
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
    post<{ id: string }>(path`/conversations/${id}/fork`, { mensaje }, { answer: withId }),
  stopConversation: (id: string) => post(path`/conversations/${id}/stop`),
  feedback: async (id: string) => (await get<{ votos: AnswerVote[] }>(path`/conversations/${id}/feedback`)).votos,
  setFeedback: (id: string, vote: AnswerVote) => put(path`/conversations/${id}/feedback`, vote),
  recap: async (id: string) => ({ recap: asText(asRecord(await get(path`/conversations/${id}/recap`)).recap) }),
  conversationMemory: (id: string) => get<{ usada?: number | null }>(path`/conversations/${id}/memoria`),

  conversationFiles: (id: string) => get(path`/conversations/${id}/archivos`).then(checkFiles),
  conversationFileView: (id: string, file: Id) => get<FileView>(path`/conversations/${id}/archivos/${file}/vista`),
  exportVersions: (id: Id) => get<{ versiones: ExportVersion[] }>(path`/exports/${id}/versions`),
  workspaceList: () => get<{ items: WorkspaceItem[] }>(path`/workspace`),
  workspaceFile: (ruta: string) => get<{ texto?: string; items?: WorkspaceItem[] }>(path`/workspace/file?ruta=${ruta}`),

  activeRuns: async () => ({
    runs: listIn(asRecord(await get(path`/runs/active`)).runs)
      .map(asText)
      .filter(Boolean),
  }),
  tasksActive: async () => ({ tareas: checkTasks(asRecord(await get(path`/tasks/active`)).tareas) }),
  task: (id: string) => get<Task>(path`/tasks/${id}`),
  approvalState: (id: string) => get<Approval>(path`/approvals/${id}`),
  decideApproval: (id: string, decision: ApprovalDecision, all = false) =>
    post<Approval>(
      path`/approvals/${id}`,
      { decision, ...(all && { todas: true }) },
      {
        keyed: true,
        async seen() {
          const now = await conversationCalls.approvalState(id)
          // Its decision may still be on the way, and with it a payment.
          return now.estado === 'pendiente' ? Promise.reject(new Error(now.estado)) : now
        },
      },
    ),
}
