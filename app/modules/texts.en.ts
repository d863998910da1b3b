const tables = import.meta.glob<Record<string, string>>('./*/texts/en.ts', { eager: true, import: 'default' })

/** The texts of all modules. A key stands in one table only. */
export default Object.assign({}, ...Object.values(tables)) as Record<string, string>
