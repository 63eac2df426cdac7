/**
 * Runs in the browser and turns the global `logArr`, declared ahead of it in the same inline
 * script, into one HTML string for the wrapper. Dates and labels are escaped, "<" becoming
 * "&#60;".
 */
const escapeText = (text) => text.replace(/[&<>"]/g, (character) => `&#${character.charCodeAt(0)};`);

const buildLogTitle = (date) => `<h2>${escapeText(date)}</h2>`;

/**
 * `detail` is inserted as it is because it already holds HTML.
 */
const buildLogItem = ({ label, detail }) => {
  const labels = label.map((word) => {
    const text = escapeText(word);
    return `<span class="label label-${text.toLowerCase()}">${text}</span>`;
  });
  return `<li><div class="label-wrapper">${labels.join('')}</div><div class="detail-wrapper">${detail}</div></li>`;
};

const buildLogList = (list = []) => `<ul>${list.map(buildLogItem).join('')}</ul>`;

const buildLogSection = ({ date, list }) =>
  `<section class="log">${buildLogTitle(date)}${buildLogList(list)}</section>`;

document.querySelector('.log-wrapper').innerHTML = logArr.map(buildLogSection).join('');
