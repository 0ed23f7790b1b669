/*
 * Reads and changes what the assistant knows and may use: its options, memory, learned formats,
 * reader scripts, skills, store aliases, plugins and MCP servers. The fetch functions at the top
 * serve twice, as calls for the portal and as the source for checks after a lost response. Such a
 * check reads the data again and compares it with the intended result. Formats and scripts also
 * carry a version, and their current record is fetched through `fetchMemory`.
 */
import {
  appliedIfRemoved,
  appliedIfSaved,
  del,
  get,
  patch,
  patchVersionedRecord,
  path,
  post,
  postReadOnly,
  put,
} from './call.ts'
import type { Id, VersionedChange } from './commonRecords.ts'
import type { MergedWithNewest } from './concurrentChanges.ts'
import type {
  AssistantMemory,
  FormatPreview,
  IdleItem,
  LearnedFormat,
  ReaderScript,
  Skill,
  VoiceMode,
} from './knowledgeRecords.ts'
import { responseWith, rows } from './responseChecks.ts'

/** The user's settings for the assistant. Options that the portal does not know are sent back unchanged. */
export type AssistantOptions = { approval?: 'ask' | 'auto'; [choice: string]: unknown }
export type AssistantChoices = { models: unknown[]; options: AssistantOptions; guest?: boolean }
export type Alias = { tipo: string; valor: string; nombre: string; grupo: string | null }
export type McpServer = { id: string; nombre: string; url: string; tiene_token: boolean }
export type PluginStatus = { habilitados: boolean; cargados: Array<{ plugin: string; herramientas: number }> }
/** A store, account or terminal number that occurs in the data, with the name and the group that the user gave it. */
export type StoreAlias = Omit<Alias, 'nombre'> & {
  /**
   * Null if the user has not named this number yet. `setAlias` treats that like an empty name.
   */
  nombre: string | null
  registros: number
  /** Only for a store: the platforms that report it, and the day of its latest record. */
  plataformas?: string[]
  ultimo?: string | null
  /** Only for a terminal: its store. */
  comercio?: string | null
}
/**
 * The key gives the kind of number. `setAlias` joins the three lists into one for its check.
 */
export type StoreAliases = Record<'comercios' | 'cuentas' | 'terminales', StoreAlias[]>
/**
 * A change sets either `estado` or `activa`. `updateSkill` compares just the field that was sent.
 */
export type SkillChange = { estado: 'activa' | 'descartada' } | { activa: boolean }

/**
 * The checks for notes, profile, voice, unused items, formats and scripts all read this one reply.
 * A list missing from the checks below would reach them unverified.
 */
const fetchMemory = () =>
  get(
    path`/memory`,
    responseWith<AssistantMemory>({
      formatos: 'rows',
      archivos: 'rows',
      sin_uso: 'rows',
      perfil: 'rows',
      estilo: 'rows',
      memorias: 'rows',
      scripts: 'rows',
    }),
  )
const fetchSkills = () => get(path`/skills`, rows<Skill>)
const fetchAliases = () =>
  get(path`/aliases`, responseWith<StoreAliases>({ comercios: 'rows', cuentas: 'rows', terminales: 'rows' }))
const fetchMcpSettings = () => get(path`/mcp`, responseWith<{ servidores: McpServer[] }>({ servidores: 'rows' }))
/**
 * Unwraps the list, because the check in `deleteMcpServer` needs the servers themselves and not
 * the settings around them.
 */
const fetchMcpServers = async () => (await fetchMcpSettings()).servidores
/**
 * The name alone does not identify a format, because the same name may occur under another
 * `alcance`. Two formats without `alcance` match if their names do.
 */
const isSameFormatAs = (format: { nombre: string; alcance?: string }) => (other: typeof format) =>
  other.nombre === format.nombre && other.alcance === format.alcance

export const knowledgeCalls = {
  assistantChoices: () => get(path`/assistant-options`, responseWith<AssistantChoices>({ models: 'list' })),
  saveAssistantChoices: (options: AssistantOptions) => put(path`/assistant-options`, options),

  memory: fetchMemory,
  // Applied means that no remaining note has this id, which is also true of an empty list.
  forget: (id: Id) =>
    del(path`/memory/${id}`, undefined, {
      wasApplied: async () => (await fetchMemory()).memorias.every((note) => note.id !== id),
    }),
  // The id may belong to `perfil` or `estilo`, so it must be gone from both lists.
  forgetProfile: (id: Id) =>
    del(path`/profile/${id}`, undefined, {
      async wasApplied() {
        const { perfil, estilo } = await fetchMemory()
        return [...perfil, ...estilo].every((note) => note.id !== id)
      },
    }),
  setVoz: (voz: VoiceMode) =>
    put(path`/profile/voz`, { voz }, { wasApplied: async () => (await fetchMemory()).voz === voz }),
  // The expected result depends on `fijar`. With it, the item must still be in `sin_uso` and be
  // marked `fijado`; an item that has left the list does not count. Without it, the item must have
  // left the list. Items are identified by `tipo` and `clave` together.
  restoreUnused: ({ tipo, clave, fijar }: Pick<IdleItem, 'tipo' | 'clave'> & { fijar?: boolean }) =>
    post(
      path`/curador/restaurar`,
      { tipo, clave, fijar },
      {
        async wasApplied() {
          const unused = (await fetchMemory()).sin_uso.find((item) => item.tipo === tipo && item.clave === clave)
          return fijar ? unused?.fijado : !unused
        },
      },
    ),
  aliases: fetchAliases,
  // The stored aliases are reduced to the four fields of `Alias` before the comparison, because
  // extra fields such as `registros` are not part of what was sent. Empty values are also brought
  // to one form: a stored `nombre: null, grupo: ''` becomes `nombre: '', grupo: null`, and so
  // matches an alias that was sent with an empty name and no group.
  setAlias: (alias: MergedWithNewest<Alias>) =>
    put(
      path`/aliases`,
      alias,
      appliedIfSaved<Alias>(alias, async () =>
        Object.values(await fetchAliases())
          .flat()
          .map(({ tipo, valor, nombre, grupo }) => ({ tipo, valor, nombre: nombre ?? '', grupo: grupo || null })),
      ),
    ),

  // `format.version` is the version that the user saw. The current record is looked up by name and
  // `alcance`, the same two values that form the path.
  updateFormat: (
    format: Pick<LearnedFormat, 'alcance' | 'nombre' | 'version'>,
    change: VersionedChange | { compartir: true },
  ) =>
    patchVersionedRecord(
      path`/formats/${format.alcance}/${format.nombre}`,
      change,
      async () => (await fetchMemory()).formatos.find(isSameFormatAs(format)),
      format.version,
    ),
  formatPreview: (scope: string, name: string) =>
    get(path`/formats/${scope}/${name}/vista-previa`, responseWith<FormatPreview>({ columnas: 'list', filas: 'list' })),
  // Unlike a format, a script is found by its name alone.
  updateScript: ({ nombre, version }: Pick<ReaderScript, 'nombre' | 'version'>, change: VersionedChange) =>
    patchVersionedRecord(
      path`/scripts/${nombre}`,
      change,
      async () => (await fetchMemory()).scripts.find((script) => script.nombre === nombre),
      version,
    ),
  skills: fetchSkills,
  skillContent: (name: string) => get(path`/skills/${name}`, responseWith<{ contenido: string }>({})),
  // The name is added to the change for the check, so that `{ activa: false }` matches only this
  // skill and not another inactive one.
  updateSkill: (name: string, change: SkillChange) =>
    patch(path`/skills/${name}`, change, appliedIfSaved<Skill>({ nombre: name, ...change }, fetchSkills)),

  plugins: () => get(path`/plugins`, responseWith<PluginStatus>({ cargados: 'rows' })),
  // Marked as idempotent, since a second reload just loads the plugins again.
  reloadPlugins: () => post(path`/plugins/recargar`, undefined, { idempotent: true }),
  mcpServers: fetchMcpSettings,
  // There is no `wasApplied`, because a server in the list may have been added earlier with another token.
  saveMcpServer: (server: { nombre: string; url: string; token?: string }) => post(path`/mcp`, server),
  deleteMcpServer: (id: Id) => del(path`/mcp/${id}`, undefined, appliedIfRemoved(id, fetchMcpServers)),
  // Counts as a read although it is a POST, because it tries the server and lists its tools
  // without changing the settings.
  testMcpServer: (id: Id) =>
    postReadOnly(
      path`/mcp/${id}/probar`,
      undefined,
      responseWith<{ servidor: string; herramientas: Array<{ nombre: string }> }>({ herramientas: 'rows' }),
    ),
}
