import type { Tag } from './records'
import { normaliseWord } from '@/core/records'
import { eachRow } from '@/core/server/normalise'
import { getResourcePath } from '@/core/server/restUtils'
import { getPage } from '@/core/server/server'

/** Searches the group's tags. */
export const searchTags = (search = '', limit?: number) =>
  getPage<Tag>(getResourcePath('tags'), {}, {}, { search, ...(limit && { lim: limit, pag: 1 }) }).then(eachRow(normaliseWord))
