/** The versions of the usage agreement; the last one is in force. */
export const contracts = [
  {
    id: 501,
    text: {
      en: '<h3>Usage agreement</h3><p>First version, replaced by the next one.</p>',
      it: '<h3>Contratto di utilizzo</h3><p>Prima versione, sostituita dalla successiva.</p>',
    },
  },
  {
    id: 502,
    text: {
      en: `<h3>Usage agreement</h3>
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
      it: `<h3>Contratto di utilizzo</h3>
<p>Il presente contratto regola l'uso della piattaforma tra chi la fornisce e l'azienda che registra i propri utenti.</p>
<h4>1. Il servizio</h4>
<p>Il fornitore gestisce la piattaforma e conserva i dati inseriti dall'azienda. È l'azienda a decidere chi può vederli e modificarli.</p>
<h4>2. Gli account</h4>
<ul><li>Ogni account appartiene a una sola persona e non va condiviso.</li>
<li>Gli amministratori dell'azienda tengono aggiornati ruoli e account.</li></ul>
<h4>3. I dati</h4>
<p>I dati restano dell'azienda. Su richiesta il fornitore li consegna in un formato comune e ne elimina le copie.</p>
<h4>4. Durata</h4>
<p>Il contratto vale finché una delle parti non lo disdice per iscritto, con un preavviso di <b>novanta giorni</b>.</p>`,
    },
  },
]
