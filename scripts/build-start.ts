// Decides what the entry page loads in advance, so that the first screen need not wait until the entry script has run.
import type { HtmlTagDescriptor, Plugin, Rolldown } from 'vite'
import { bundleIntoOneFile } from './build-site.ts'

const INTERFACE_FONT = /manrope-latin-wght-normal-[\w-]+\.woff2$/
const FRAME_CHUNKS = ['basics', 'frame']
const START_CHUNKS = ['react', 'start', ...FRAME_CHUNKS]

const listChunks = (bundle: Rolldown.OutputBundle) => Object.values(bundle).filter((file) => file.type === 'chunk')
const isFrameChunk = ({ name }: Rolldown.OutputChunk) => FRAME_CHUNKS.includes(name)

/**
 * Makes Chromium compile the files of the first screen during their download, on another thread. By default it compiles
 * each function when it is first called. Use this only for files that run almost completely at the start.
 */
export function compileDuringDownload(): Plugin {
  return {
    name: 'compile-ahead',
    generateBundle: {
      // Do not use the bundler's banner: the comment works only in the first line, and other code would come before it.
      order: 'post',
      handler(_, bundle) {
        for (const file of listChunks(bundle)) {
          if (START_CHUNKS.includes(file.name)) file.code = `//# allFunctionsCalledOnLoad\n${file.code}`
        }
      },
    },
  }
}

export function preloadFrame(): Plugin {
  let script = ''
  return {
    name: 'preload-frame',
    apply: 'build',
    async renderStart() {
      const source = await bundleIntoOneFile('portal/preloadFrame.ts')
      script = this.getFileName(this.emitFile({ type: 'asset', name: 'preloadFrame.js', source }))
    },
    transformIndexHtml(_, { bundle = {} }) {
      const fonts = Object.keys(bundle).filter((name) => INTERFACE_FONT.test(name))
      const frame = listChunks(bundle)
        .filter(isFrameChunk)
        .flatMap(({ fileName, viteMetadata }) => [fileName, ...(viteMetadata?.importedCss ?? [])])
      const tags: HtmlTagDescriptor[] = [
        {
          tag: 'script',
          attrs: { async: true, src: `/${script}`, 'data-frame': frame.map((name) => `/${name}`).join(' ') },
        },
        ...fonts.map((name) => ({
          tag: 'link',
          attrs: { rel: 'preload', as: 'font', crossorigin: true, href: `/${name}` },
        })),
      ]
      return tags.map((tag) => ({ ...tag, injectTo: 'head' }))
    },
  }
}
