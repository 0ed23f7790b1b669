import type { HistoryPage } from '../chat/historyRecords.ts'
import { del, get, patch, path, post, put, withQuery } from './call.ts'
import type { Id } from './commonRecords.ts'
import type { AnswerVote, ConversationSummary } from './conversationRecords.ts'
import type { ConversationFiles, ExportVersion, FileView, WorkspaceItem } from './fileRecords.ts'
import type { ActiveTask, Approval, ApprovalDecision, Task } from './workRecords.ts'

export const conversationCalls = {
  conversations: () => get<ConversationSummary[]>(path`/conversations`),
  createConversation: () => post<{ id: string }>(path`/conversations`),
  history: (id: string, before?: Id | null, signal?: AbortSignal) =>
    get<HistoryPage>(withQuery(path`/conversations/${id}`, { before }, 'truthy'), signal),
  renameConversation: (id: string, title: string) => patch(path`/conversations/${id}`, { title }),
  shareConversation: (id: string, compartida: boolean) => patch(path`/conversations/${id}`, { compartida }),
  deleteConversation: (id: string) => del(path`/conversations/${id}`),
  forkConversation: (id: string, mensaje: Id) => post<{ id: string }>(path`/conversations/${id}/fork`, { mensaje }),
  stopConversation: (id: string) => post(path`/conversations/${id}/stop`),
  feedback: async (id: string) => (await get<{ votos: AnswerVote[] }>(path`/conversations/${id}/feedback`)).votos,
  setFeedback: (id: string, vote: AnswerVote) => put(path`/conversations/${id}/feedback`, vote),
  recap: (id: string) => get<{ recap?: string | null }>(path`/conversations/${id}/recap`),
  conversationMemory: (id: string) => get<{ usada?: number | null }>(path`/conversations/${id}/memoria`),

  conversationFiles: (id: string) => get<ConversationFiles>(path`/conversations/${id}/archivos`),
  conversationFileView: (id: string, file: Id) => get<FileView>(path`/conversations/${id}/archivos/${file}/vista`),
  exportVersions: (id: Id) => get<{ versiones: ExportVersion[] }>(path`/exports/${id}/versions`),
  workspaceList: () => get<{ items: WorkspaceItem[] }>(path`/workspace`),
  workspaceFile: (ruta: string) => get<{ texto?: string; items?: WorkspaceItem[] }>(path`/workspace/file?ruta=${ruta}`),

  activeRuns: () => get<{ runs: string[] }>(path`/runs/active`),
  tasksActive: () => get<{ tareas: ActiveTask[] }>(path`/tasks/active`),
  task: (id: string) => get<Task>(path`/tasks/${id}`),
  approvalState: (id: string) => get<Approval>(path`/approvals/${id}`),
  decideApproval: (id: string, decision: ApprovalDecision, all = false) =>
    post<Approval>(path`/approvals/${id}`, { decision, ...(all && { todas: true }) }),
}
