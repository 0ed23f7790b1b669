import { escapeXml, type Part, RELATIONSHIPS, schemaUrl, zipOfficeFile } from './officePackage.ts'

const XMLNS = `xmlns:a="${schemaUrl('drawingml')}" xmlns:p="${schemaUrl('presentationml')}" xmlns:r="${RELATIONSHIPS}"`
const [MASTER, LAYOUT, THEME] = [
  'ppt/slideMasters/slideMaster1.xml',
  'ppt/slideLayouts/slideLayout1.xml',
  'ppt/theme/theme1.xml',
]
const ACCENTS = ['accent1', 'accent2', 'accent3', 'accent4', 'accent5', 'accent6', 'hlink', 'folHlink']

const slideContentXml = (content = '') =>
  `<p:cSld><p:spTree><p:nvGrpSpPr><p:cNvPr id="1" name=""/><p:cNvGrpSpPr/><p:nvPr/></p:nvGrpSpPr><p:grpSpPr/>${content}</p:spTree></p:cSld>`

function textBoxXml(id: number, top: number, height: number, lines: string[], lettering: string): string {
  const paragraphs = lines.map(
    (line) =>
      `<a:p><a:pPr><a:spcAft><a:spcPts val="900"/></a:spcAft></a:pPr><a:r><a:rPr lang="es-AR" ${lettering}/><a:t>${escapeXml(line)}</a:t></a:r></a:p>`,
  )
  return `<p:sp><p:nvSpPr><p:cNvPr id="${id}" name="Texto ${id}"/><p:cNvSpPr txBox="1"/><p:nvPr/></p:nvSpPr><p:spPr><a:xfrm><a:off x="720000" y="${top}"/><a:ext cx="10752000" cy="${height}"/></a:xfrm><a:prstGeom prst="rect"><a:avLst/></a:prstGeom></p:spPr><p:txBody><a:bodyPr wrap="square"/>${paragraphs.join('') || '<a:p/>'}</p:txBody></p:sp>`
}

/** Returns a master, a layout and a theme. The format requires them, even if the slides use nothing of them. */
function createTemplateParts(): Part[] {
  const colorElement = (name: string, digits: string) => `<a:${name}><a:srgbClr val="${digits}"/></a:${name}>`
  const colors = [
    colorElement('dk1', '1F1F1F'),
    colorElement('lt1', 'FFFFFF'),
    colorElement('dk2', '2A187C'),
    colorElement('lt2', 'EAE7F9'),
    ...ACCENTS.map((name) => colorElement(name, '2A187C')),
  ]
  const fonts = '<a:latin typeface="Calibri"/><a:ea typeface=""/><a:cs typeface=""/>'
  const fill = '<a:solidFill><a:schemeClr val="phClr"/></a:solidFill>'
  const listOfThree = (list: string, entry: string) => `<a:${list}>${entry.repeat(3)}</a:${list}>`
  const formats =
    listOfThree('fillStyleLst', fill) +
    listOfThree('lnStyleLst', `<a:ln>${fill}</a:ln>`) +
    listOfThree('effectStyleLst', '<a:effectStyle><a:effectLst/></a:effectStyle>') +
    listOfThree('bgFillStyleLst', fill)
  return [
    {
      name: MASTER,
      type: 'presentationml.slideMaster',
      xml: `<p:sldMaster ${XMLNS}>${slideContentXml()}<p:clrMap bg1="lt1" tx1="dk1" bg2="lt2" tx2="dk2" ${ACCENTS.map((name) => `${name}="${name}"`).join(' ')}/><p:sldLayoutIdLst><p:sldLayoutId id="2147483649" r:id="rId1"/></p:sldLayoutIdLst></p:sldMaster>`,
      links: [
        ['slideLayout', LAYOUT],
        ['theme', THEME],
      ],
    },
    {
      name: LAYOUT,
      type: 'presentationml.slideLayout',
      xml: `<p:sldLayout ${XMLNS}>${slideContentXml()}</p:sldLayout>`,
      links: [['slideMaster', MASTER]],
    },
    {
      name: THEME,
      type: 'theme',
      xml: `<a:theme ${XMLNS} name="Brivok"><a:themeElements><a:clrScheme name="Brivok">${colors.join('')}</a:clrScheme><a:fontScheme name="Brivok"><a:majorFont>${fonts}</a:majorFont><a:minorFont>${fonts}</a:minorFont></a:fontScheme><a:fmtScheme name="Brivok">${formats}</a:fmtScheme></a:themeElements></a:theme>`,
    },
  ]
}

/** Returns a presentation. Each slide has a title, followed by its lines. */
export function writePresentation(slides: string[][]): Uint8Array {
  const parts = slides.map(
    (lines, index): Part => ({
      name: `ppt/slides/slide${index + 1}.xml`,
      type: 'presentationml.slide',
      xml: `<p:sld ${XMLNS}>${slideContentXml(textBoxXml(2, 540_000, 900_000, lines.slice(0, 1), 'sz="3600" b="1"') + textBoxXml(3, 1_620_000, 4_500_000, lines.slice(1), 'sz="2200"'))}</p:sld>`,
      links: [['slideLayout', LAYOUT]],
    }),
  )
  const order = parts.map((_, index) => `<p:sldId id="${256 + index}" r:id="rId${index + 3}"/>`)
  return zipOfficeFile(
    {
      name: 'ppt/presentation.xml',
      type: 'presentationml.presentation.main',
      xml: `<p:presentation ${XMLNS}><p:sldMasterIdLst><p:sldMasterId id="2147483648" r:id="rId1"/></p:sldMasterIdLst><p:sldIdLst>${order.join('')}</p:sldIdLst><p:sldSz cx="12192000" cy="6858000"/><p:notesSz cx="6858000" cy="9144000"/></p:presentation>`,
      links: [['slideMaster', MASTER], ['theme', THEME], ...parts.map(({ name }): [string, string] => ['slide', name])],
    },
    ...createTemplateParts(),
    ...parts,
  )
}
