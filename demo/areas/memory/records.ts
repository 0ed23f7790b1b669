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
import type { Organization, Session, User } from '../../accounts.ts'
import { type Demo, statePerOwner } from '../../demo.ts'
import type { Scope } from '../../routes/scopeOf.ts'
import { sampleFormats } from './formats.ts'
import { sampleEntries, sampleFiles, sampleNotes, sampleScripts } from './samples.ts'
import { sampleSkills } from './skills.ts'

/**
 * `idle` is set for an item that nobody has used for `days` days. An `archived` item is listed only among the unused
 * ones.
 */
type UnusedMark = { idle?: { days: number; archived: boolean; pinned?: boolean } }
export type StoredSkill = Skill & UnusedMark & { contenido: string }
/** `versions` has the code of every version, the first one first. */
export type StoredScript = Omit<ReaderScript, 'codigo'> & UnusedMark & { versions: string[] }
export type StoredFormat = Omit<LearnedFormat, 'codigo'> &
  UnusedMark & { versions: string[]; table: (scope: Scope, version: number) => FormatPreview }

export type Memory = { entries: MemoryEntry[]; formats: StoredFormat[] }
type CompanyMemory = Memory & { scripts: StoredScript[]; skills: StoredSkill[] }
type OwnMemory = Memory & { perfil: MemoryNote[]; estilo: MemoryNote[]; voz: VoiceMode; archivos: ReceivedFile[] }

const sampleMemory = (alcance: LearnedFormat['alcance'], sample?: boolean): Memory => ({
  entries: sample ? sampleEntries().filter((entry) => entry.alcance === alcance) : [],
  formats: sample ? sampleFormats().filter((format) => format.alcance === alcance) : [],
})

const companyMemoryOf = statePerOwner(
  ({ sample }: Organization, demo): CompanyMemory => ({
    ...sampleMemory('empresa', sample),
    scripts: sample ? sampleScripts(demo.now()) : [],
    skills: sampleSkills().filter(({ origen }) => sample || origen === 'base'),
  }),
)

const ownMemoryOf = statePerOwner((user: User, demo): OwnMemory => {
  // Only the first sample user has used the assistant before.
  const sample = user.organization.sample && user === demo.users[0]
  return {
    ...sampleMemory('usuario', sample),
    ...(sample ? sampleNotes() : { perfil: [], estilo: [] }),
    voz: 'auto',
    archivos: sample ? sampleFiles() : [],
  }
})

/** Returns the assistant's memory: what the whole company shares, and what only this user sees. */
export const memoriesOf = (demo: Demo, { organization, user }: Session) => ({
  company: companyMemoryOf(organization, demo),
  own: ownMemoryOf(user, demo),
})

export const withoutArchived = <Item extends UnusedMark>(items: Item[]) => items.filter(({ idle }) => !idle?.archived)
