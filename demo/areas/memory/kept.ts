/*
 * Keeps the assistant's memory on two shelves, one for the organisation and one for the user.
 * `shelvesOf` takes both owners from the session and passes each to its own lookup, made with
 * `stateOf`. Sample data is divided between the shelves by `alcance`, while other organisations
 * start with just the base skills. `inUse` then leaves archived items out of a list.
 */
import type {
  FormatPreview,
  LearnedFormat,
  MemoryEntry,
  MemoryNote,
  ReaderScript,
  ReceivedFile,
  Skill,
  VoiceMode,
} from '#core/api/knowledgeRecords.ts'
import type { Organisation, Session, User } from '../../accounts.ts'
import { type Demo, stateOf } from '../../demo.ts'
import type { Scope } from '../../routes/scopeOf.ts'
import { sampleFormats } from './formats.ts'
import { sampleEntries, sampleFiles, sampleNotes, sampleScripts } from './samples.ts'
import { sampleSkills } from './skills.ts'

/** While `archived`, the item is listed only among the unused ones. */
type Resting = { idle?: { days: number; archived: boolean; pinned?: boolean } }
export type KeptSkill = Skill & Resting & { contenido: string }
/** `versions` has the code of every version, the first one first. */
export type KeptScript = Omit<ReaderScript, 'codigo'> & Resting & { versions: string[] }
/**
 * `codigo` is left out because `versions` holds the code. `table` computes the preview for the
 * version it is given.
 */
export type KeptFormat = Omit<LearnedFormat, 'codigo'> &
  Resting & { versions: string[]; table: (scope: Scope, version: number) => FormatPreview }

export type Shelf = { entries: MemoryEntry[]; formats: KeptFormat[] }
type CompanyShelf = Shelf & { scripts: KeptScript[]; skills: KeptSkill[] }
type OwnShelf = Shelf & { perfil: MemoryNote[]; estilo: MemoryNote[]; voz: VoiceMode; archivos: ReceivedFile[] }

/**
 * Without `sample` both lists are empty. With it, 'usuario' gets the format `facturas-vencidas`
 * and 'empresa' gets `saldos-proveedores`.
 */
const shelf = (alcance: LearnedFormat['alcance'], sample?: boolean): Shelf => ({
  entries: sample ? sampleEntries().filter((entry) => entry.alcance === alcance) : [],
  formats: sample ? sampleFormats().filter((format) => format.alcance === alcance) : [],
})

const companyShelf = stateOf(
  ({ sample }: Organisation, demo): CompanyShelf => ({
    ...shelf('empresa', sample),
    scripts: sample ? sampleScripts(demo.now()) : [],
    skills: sampleSkills().filter(({ origen }) => sample || origen === 'base'),
  }),
)

/**
 * The user is compared by identity, so it must be the very object in `demo.users`, not a copy.
 */
const ownShelf = stateOf((user: User, demo): OwnShelf => {
  // Only the first sample user has used the assistant before.
  const sample = user.organisation.sample && user === demo.users[0]
  return {
    ...shelf('usuario', sample),
    ...(sample ? sampleNotes() : { perfil: [], estilo: [] }),
    voz: 'auto',
    archivos: sample ? sampleFiles() : [],
  }
})

/** Returns what the whole company shares, and what only this user sees. */
export const shelvesOf = (demo: Demo, { organisation, user }: Session) => ({
  company: companyShelf(organisation, demo),
  own: ownShelf(user, demo),
})

/**
 * An item without `idle` stays, and so does one that is idle but not archived, such as
 * `saldos-proveedores` after 240 days.
 */
export const inUse = <Item extends Resting>(items: Item[]) => items.filter(({ idle }) => !idle?.archived)
