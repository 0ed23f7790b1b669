import { randomUUID } from 'node:crypto'
import { apiUrl, path } from '#core/api/path.ts'
import type { DeliveredFile } from '../agent/conversation.ts'
import { type ScriptContext, type Steps, toolCall } from '../agent/script.ts'

export const fileExtension = (name: string) => name.slice(name.lastIndexOf('.') + 1).toLowerCase()

export const describeDeliveredFile = ({ id, name, sheets }: DeliveredFile) => ({
  id,
  nombre: name,
  formato: fileExtension(name),
  hojas: sheets,
  descarga: apiUrl(path`/exports/${id}`),
})

type Delivery = Pick<DeliveredFile, 'name'> & {
  content: Uint8Array | string
  sheets?: DeliveredFile['sheets']
  slides?: number
  command?: string
  /** Additional fields for the result of the tool call. */
  facts?: object
}

/** Delivers a file to the user. If the conversation has a file with this name, the new one becomes its next version. */
export function* deliverFile({ conversation, demo }: ScriptContext, delivery: Delivery): Steps {
  const { name, content, sheets = [], slides, facts, command = 'entregar_archivo' } = delivery
  const bytes = typeof content === 'string' ? new TextEncoder().encode(content) : new Uint8Array(content)
  const createdAt = conversation.rows.findLast((row) => row.role === 'user')?.at ?? demo.now()
  const file = { id: randomUUID(), name, bytes, sheets, createdAt }
  conversation.deliveredFiles.push(file)
  yield toolCall(
    command,
    { nombre: name },
    { ...facts, ...describeDeliveredFile(file), tamaño: bytes.length, diapositivas: slides },
    1200,
  )
}
