import { randomUUID } from 'node:crypto'
import { apiUrl, path } from '#core/api/path.ts'
import type { MadeFile } from '../agent/conversation.ts'
import { type Ask, type Steps, tool } from '../agent/script.ts'

export const formatOf = (name: string) => name.slice(name.lastIndexOf('.') + 1).toLowerCase()

export const describeMade = ({ id, name, sheets }: MadeFile) => ({
  id,
  nombre: name,
  formato: formatOf(name),
  hojas: sheets,
  descarga: apiUrl(path`/exports/${id}`),
})

type Delivery = Pick<MadeFile, 'name'> & {
  content: Uint8Array | string
  sheets?: MadeFile['sheets']
  slides?: number
  command?: string
  /** More fields for the result of the command. */
  facts?: object
}

/** Delivers a file to the user. If the conversation already has a file with this name, it becomes the next version. */
export function* deliver({ conversation, demo }: Ask, delivery: Delivery): Steps {
  const { name, content, sheets = [], slides, facts, command = 'entregar_archivo' } = delivery
  const bytes = typeof content === 'string' ? new TextEncoder().encode(content) : new Uint8Array(content)
  const createdAt = conversation.rows.findLast((row) => row.role === 'user')?.at ?? demo.now()
  const file = { id: randomUUID(), name, bytes, sheets, createdAt }
  conversation.made.push(file)
  yield tool(
    command,
    { nombre: name },
    { ...facts, ...describeMade(file), tamaño: bytes.length, diapositivas: slides },
    1200,
  )
}
