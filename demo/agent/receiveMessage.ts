import { randomUUID } from 'node:crypto'
import { asText } from '#base/values.ts'
import { attachmentLimit } from '#core/chat/attachments.ts'
import type { ChatRequest } from '#core/chat/chatRequest.ts'
import { readImportFile } from '#widgets/importFiles/readImportFile.ts'
import { type Demo, type DemoContext, rejectRequest, statePerOwner } from '../demo.ts'
import { chooseScript, interpretMessage, stepsOf } from './chooseScript.ts'
import { type Conversation, findAttachedUploads, type Upload } from './conversation.ts'
import { startAnswerRun } from './run.ts'
import type { Script, ScriptContext } from './script.ts'

const failedSendsOf = statePerOwner((_: Conversation) => new Map<Script, number>())

async function parseUpload(file: File): Promise<Upload> {
  const { name, type, size } = file
  if (size > attachmentLimit(name)) rejectRequest(413, `El archivo “${name}” es demasiado grande.`)
  const table = await readImportFile(file).catch(() => undefined)
  return { id: randomUUID(), name, type, size, bytes: new Uint8Array(await file.arrayBuffer()), table }
}

async function parseMessage(c: DemoContext): Promise<Pick<ScriptContext, 'request' | 'uploads'>> {
  const form = c.req.header('content-type')?.startsWith('multipart/') ? await c.req.formData() : undefined
  const sent: ChatRequest = form ? JSON.parse(asText(form.get('message'))) : await c.req.json()
  const files = [
    ...(sent.attachments ?? [])
      .filter(({ text }) => text)
      .map(({ text, name, type }) => new File([text], name, { type })),
    ...(form?.getAll('files') ?? []).filter((part) => part instanceof File),
  ]
  return { request: { ...sent, text: asText(sent.text) }, uploads: await Promise.all(files.map(parseUpload)) }
}

/**
 * Returns the files of the user's last message. An edited message keeps these files, unless the user attaches new ones.
 */
const uploadsOfLastMessage = (conversation: Conversation) =>
  findAttachedUploads(
    conversation,
    conversation.rows.findLast((row) => row.role === 'user'),
  )

function takeNextSimulatedError(context: ScriptContext, script: Script) {
  const failed = failedSendsOf(context.conversation, context.demo)
  const count = failed.get(script) ?? 0
  const isDue = script.fails && count < (script.fails.times ?? Number.POSITIVE_INFINITY)
  failed.set(script, isDue ? count + 1 : 0)
  return isDue ? script.fails : undefined
}

/** Responds to a chat message with the event stream of a new run. */
export async function receiveMessage(demo: Demo, c: DemoContext, conversation: Conversation): Promise<Response> {
  const { request, uploads: sentFiles } = await parseMessage(c)
  const uploads = request.replace_last && !sentFiles.length ? uploadsOfLastMessage(conversation) : sentFiles
  if (!request.text.trim() && !uploads.length) rejectRequest(400, 'Escribí un mensaje o adjuntá un archivo.')
  if (conversation.run) rejectRequest(409, 'Todavía estoy respondiendo en esta conversación.')

  const words = interpretMessage(request.text, conversation.offer)
  const context = { demo, session: c.var.session, conversation, request, words, uploads, today: demo.today() }
  const script = chooseScript(context)
  const failure = takeNextSimulatedError(context, script)
  const failed = failure && Response.json({ error: failure.error }, { status: failure.status })
  if (failed && !failure.afterRecording) return failed

  conversation.uploads.push(...sentFiles)
  const run = startAnswerRun(context, stepsOf(script, context))
  return failed ?? run.streamEvents('sender')
}
