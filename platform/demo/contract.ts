/** Versions of the agreement; the last one holds. */
export const contracts = [
  { id: 1, text: '<h3>Usage agreement</h3><p>First version, replaced by the next one.</p>' },
  {
    id: 2,
    text: `<h3>Usage agreement</h3>
<p>This agreement governs the use of the platform between its provider and the company that registers its users.</p>
<h4>1. The service</h4>
<p>The provider runs the platform and keeps the data that the company enters. The company decides who may see and change it.</p>
<h4>2. Accounts</h4>
<ul><li>Each account belongs to one person and is not shared.</li>
<li>The company's administrators keep roles and accounts up to date.</li></ul>
<h4>3. Data</h4>
<p>The data remains the company's own. On request the provider hands it over in a common format and deletes its copies.</p>
<h4>4. Duration</h4>
<p>The agreement holds until one of the parties ends it in writing, with a notice of <b>ninety days</b>.</p>`,
  },
]
