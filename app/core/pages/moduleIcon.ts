const moduleIcons: Partial<Record<string, string>> = {
  MNT: 'fa-wrench',
  MFC: 'fa-industry',
  DCTX: 'fa-file',
  PRC: 'fa-code-fork',
  PRD: 'fa-line-chart',
  RCT: 'fa-bolt',
  TEL: 'fa-thermometer-half',
  WRH: 'fa-building',
}

export const getIconByModule = (code: string) => moduleIcons[code.toUpperCase()] ?? ''
