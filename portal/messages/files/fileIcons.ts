import { ChartBarIcon, CodeIcon, DocumentTextIcon, FileIcon, PlayIcon, TableCellsIcon } from '#locale/brivokUiIcons.ts'
import { createIconFromPath, type Icon } from '#locale/lineIcon.tsx'

const ImageFileIcon = createIconFromPath(
  'M5.5 3.5h13a2 2 0 0 1 2 2v13a2 2 0 0 1-2 2h-13a2 2 0 0 1-2-2v-13a2 2 0 0 1 2-2ZM9 7.5a1.5 1.5 0 1 0 0 3 1.5 1.5 0 0 0 0-3ZM20.5 15 16 10.5l-10 10',
)
const ArchiveFileIcon = createIconFromPath(
  'M4.5 4h15a1 1 0 0 1 1 1v3.5h-17V5a1 1 0 0 1 1-1ZM5 8.5V18a2 2 0 0 0 2 2h10a2 2 0 0 0 2-2V8.5M12 11.5v6M10.5 13.25h3M10.5 15.75h3',
)

/** The kinds of files, in the order in which they are checked. */
const KINDS = [
  { kind: 'table', icon: TableCellsIcon, extensions: 'csv tsv xlsx xls ods numbers gsheet', classes: '' },
  {
    kind: 'code',
    icon: CodeIcon,
    extensions:
      'html htm css js jsx ts tsx json xml yml yaml md markdown sql sh bash py rb php java go rs c cpp h toml ini env',
    classes: '',
  },
  { kind: 'presentation', icon: ChartBarIcon, extensions: 'ppt pptx key odp', classes: '' },
  {
    kind: 'image',
    icon: ImageFileIcon,
    extensions: 'png jpg jpeg gif webp svg bmp tif tiff heic avif',
    classes: 'image',
  },
  { kind: 'media', icon: PlayIcon, extensions: 'mp3 wav ogg m4a flac mp4 mov webm avi mkv', classes: 'audio video' },
  { kind: 'archive', icon: ArchiveFileIcon, extensions: 'zip rar 7z tar gz tgz bz2 xz', classes: 'gzip' },
  {
    kind: 'document',
    icon: DocumentTextIcon,
    extensions: 'pdf doc docx txt rtf odt pages epub',
    classes: 'office legacyoffice',
  },
] as const

type FileKind = (typeof KINDS)[number]['kind'] | 'other'

const includesWord = (words: string, word: string) => word !== '' && words.split(' ').includes(word)

function findFileKindEntry(name: string, cls: string) {
  const extension =
    name
      .trim()
      .toLowerCase()
      .replace(/[?#].*/, '')
      .split('.')
      .at(-1) ?? ''
  return KINDS.find(
    ({ extensions, classes }) =>
      includesWord(extensions, extension) || includesWord(`${extensions} ${classes}`, cls.toLowerCase()),
  )
}

/** Returns the kind of a file, such as `table`. `cls` can be the file's format, or a class such as "image". */
export const fileKind = (name = '', cls = ''): FileKind => findFileKindEntry(name, cls)?.kind ?? 'other'
export const fileIconFor = (name = '', cls = ''): Icon => findFileKindEntry(name, cls)?.icon ?? FileIcon

/** CSS classes for the tile behind a file's icon. The caller adds the size and the rounded corners. */
export const fileTileClass = 'border border-line bg-soft text-ink'

export const extensionLabel = (name: string, format?: string | null) =>
  (format || name.slice(name.lastIndexOf('.') + 1)).toUpperCase()
