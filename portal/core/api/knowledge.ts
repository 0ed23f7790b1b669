import { ask, del, get, patch, path, post, put } from './call.ts'
import type { Id, VersionedChange } from './commonRecords.ts'
import type { AssistantMemory, FormatPreview, Skill, VoiceMode } from './knowledgeRecords.ts'

/** Choices that the portal does not know travel back unchanged. */
export type AssistantOptions = { approval?: 'ask' | 'auto'; [choice: string]: unknown }
export type AssistantChoices = { models: unknown[]; options: AssistantOptions; guest?: boolean }
export type Alias = { tipo: string; valor: string; nombre: string; grupo: string | null }
export type McpServer = { id: string; nombre: string; url: string; tiene_token: boolean }
export type PluginStatus = { habilitados: boolean; cargados: Array<{ plugin: string; herramientas: number }> }
/** A number that the data carries, with the name and the group that the user gave it. */
export type StoreAlias = Omit<Alias, 'nombre'> & {
  nombre: string | null
  registros: number
  /** Of a store: the platforms that report it, and the day of its latest record. */
  plataformas?: string[]
  ultimo?: string | null
  /** Of a terminal: its store. */
  comercio?: string | null
}
export type StoreAliases = Record<'comercios' | 'cuentas' | 'terminales', StoreAlias[]>
export type SkillChange = { estado: 'activa' | 'descartada' } | { activa: boolean }

export const knowledgeCalls = {
  assistantChoices: () => get<AssistantChoices>(path`/assistant-options`),
  saveAssistantChoices: (options: AssistantOptions) => put<AssistantChoices>(path`/assistant-options`, options),

  memory: () => get<AssistantMemory>(path`/memory`),
  forget: (id: Id) => del(path`/memory/${id}`),
  forgetProfile: (id: Id) => del(path`/profile/${id}`),
  setVoz: (voz: VoiceMode) => put(path`/profile/voz`, { voz }),
  restoreUnused: (item: { tipo: string; clave: string; fijar?: boolean }) => post(path`/curador/restaurar`, item),
  aliases: () => get<StoreAliases>(path`/aliases`),
  setAlias: (alias: Alias) => put(path`/aliases`, alias),

  updateFormat: (format: { alcance: string; nombre: string }, change: VersionedChange | { compartir: true }) =>
    patch(path`/formats/${format.alcance}/${format.nombre}`, change),
  formatPreview: (scope: string, name: string) => get<FormatPreview>(path`/formats/${scope}/${name}/vista-previa`),
  updateScript: (name: string, change: VersionedChange) => patch(path`/scripts/${name}`, change),
  skills: () => get<Skill[]>(path`/skills`),
  skillContent: (name: string) => get<{ contenido: string }>(path`/skills/${name}`),
  updateSkill: (name: string, change: SkillChange) => patch(path`/skills/${name}`, change),

  plugins: () => get<PluginStatus>(path`/plugins`),
  reloadPlugins: () => post(path`/plugins/recargar`),
  mcpServers: () => get<{ servidores: McpServer[] }>(path`/mcp`),
  saveMcpServer: (server: { nombre: string; url: string; token?: string }) => post(path`/mcp`, server),
  deleteMcpServer: (id: Id) => del(path`/mcp/${id}`),
  testMcpServer: (id: Id) =>
    ask<{ servidor: string; herramientas: Array<{ nombre: string }> }>(path`/mcp/${id}/probar`),
}
