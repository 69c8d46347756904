import './modes';
import './sync';
import './siteRollout';
